using static SDL.SDL3;

namespace Engine.Platform;

/// The browser that the player uses.
public static class Browser
{
    /// False when there is none.
    public static bool Open(string address)
    {
        if (SDL_OpenURL(address))
            return true;
        Log.Warning($"No browser opens {address}: {SDL_GetError()}.");
        return false;
    }
}
