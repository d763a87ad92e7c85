using static SDL.SDL3;

namespace Engine.Platform;

/// The browser that the player uses.
public static class Browser
{
    public static void Open(string address)
    {
        if (!SDL_OpenURL(address))
            Log.Warning($"No browser opens {address}: {SDL_GetError()}.");
    }
}
