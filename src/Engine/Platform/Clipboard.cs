using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>The clipboard of the system. Without a window, it works only within the game.</summary>
public static class Clipboard
{
    static string own = "";

    public static string Text
    {
        get => SDL_WasInit(SDL.SDL_InitFlags.SDL_INIT_VIDEO) != 0 && SDL_HasClipboardText() ? SDL_GetClipboardText() ?? "" : own;
        set
        {
            own = value;
            if (SDL_WasInit(SDL.SDL_InitFlags.SDL_INIT_VIDEO) != 0)
                SDL_SetClipboardText(value);
        }
    }
}
