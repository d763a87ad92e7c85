using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>Opens web addresses in the player's browser.</summary>
public static class Browser
{
    /// <summary>Opens an address. Returns false if there is no browser.</summary>
    public static bool Open(string address)
    {
        if (SDL_OpenURL(address))
            return true;
        Log.Warning($"No browser opens {address}: {SDL_GetError()}.");
        return false;
    }
}
