using Engine.Input;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>
/// A native window with an OpenGL 4.5 context. A hidden window only provides the context. May only be used by the thread that created it.
/// </summary>
public sealed unsafe partial class Window : IDisposable
{
    readonly SDL_Window* window;
    readonly SDL_GLContextState* context;
    readonly bool isHidden;
    ScreenMode mode;
    bool isShown;

    /// <summary>
    /// Creates the window, which becomes visible with its first frame. Throws <see cref="PlatformException"/> if there is no display or no
    /// suitable driver.
    /// </summary>
    public Window(string title, int width, int height, bool isHidden = false)
    {
        this.isHidden = isHidden;
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO | SDL_InitFlags.SDL_INIT_GAMEPAD))
            throw new PlatformException($"No display can be opened: {SDL_GetError()}. Start the game from a desktop, or through xvfb-run.");
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 4);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 5);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        var flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE
            | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY | SDL_WindowFlags.SDL_WINDOW_HIDDEN;
        window = SDL_CreateWindow(title, width, height, flags);
        context = window == null ? null : SDL_GL_CreateContext(window);
        if (context == null)
        {
            var reason = SDL_GetError();
            Dispose();
            throw new PlatformException(
                $"The graphics driver offers no OpenGL 4.5: {reason}. Update the driver; on Linux without a graphics card, "
                + $"install libgl1-mesa-dri.");
        }
        Gl = GL.GetApi(name => SDL_GL_GetProcAddress(name));
        SDL_SetEventEnabled(SDL_EventType.SDL_EVENT_TEXT_EDITING_CANDIDATES, false);
        if (!isHidden)
            Main = this;
    }

    /// <summary>The visible window; null if the game runs without one.</summary>
    public static Window? Main { get; private set; }

    public GL Gl { get; }

    /// <summary>Size in pixels. On high-density screens it is larger than the size given to the constructor.</summary>
    public Vector2 Size
    {
        get
        {
            int width, height;
            SDL_GetWindowSizeInPixels(window, &width, &height);
            return new Vector2(width, height);
        }
    }

    public bool HasFocus { get; private set; } = true;

    /// <summary>Called when the player wants to close the window.</summary>
    public event Action? Closing;

    public event Action<bool>? FocusChanged;

    /// <summary>Called with true when the window is minimised, and with false when it is restored.</summary>
    public event Action<bool>? MinimizedChanged;

    public event Action<Vector2>? Resized;

    /// <summary>Enables vertical synchronisation, which avoids tearing.</summary>
    public bool WaitsForScreen
    {
        set => SDL_GL_SetSwapInterval(value ? 1 : 0);
    }

    public ScreenMode Mode
    {
        get => mode;
        set
        {
            mode = value;
            if (value == ScreenMode.Borderless)
                SDL_SetWindowFullscreenMode(window, null);
            SDL_SetWindowFullscreen(window, value != ScreenMode.Window);
            // Waits until the window has its new size, which callers read next.
            SDL_SyncWindow(window);
        }
    }

    /// <summary>Returns the resolutions that the screen supports, the largest first.</summary>
    public List<(int Width, int Height)> Resolutions()
    {
        var sizes = new List<(int, int)>();
        using var modes = SDL_GetFullscreenDisplayModes(SDL_GetDisplayForWindow(window));
        for (var i = 0; i < (modes?.Count ?? 0); i++)
            if (!sizes.Contains((modes![i].w, modes[i].h)))
                sizes.Add((modes[i].w, modes[i].h));
        // Some systems don't list any modes. The current resolution is the only choice there.
        var own = SDL_GetDesktopDisplayMode(SDL_GetDisplayForWindow(window));
        if (sizes.Count == 0 && own != null)
            sizes.Add((own->w, own->h));
        return sizes;
    }

    /// <summary>Highest refresh rate in Hz of the screen that shows the window, or 0 if it is unknown.</summary>
    public float RefreshRate
    {
        get
        {
            var display = SDL_GetDisplayForWindow(window);
            var own = SDL_GetDesktopDisplayMode(display);
            var most = own == null ? 0 : own->refresh_rate;
            using var modes = SDL_GetFullscreenDisplayModes(display);
            for (var i = 0; i < (modes?.Count ?? 0); i++)
                most = MathF.Max(most, modes![i].refresh_rate);
            return most;
        }
    }

    /// <summary>Size of the screen that shows the window, or the largest possible numbers if it is unknown.</summary>
    public (int Width, int Height) ScreenSize
    {
        get
        {
            SDL_Rect screen;
            return SDL_GetDisplayBounds(SDL_GetDisplayForWindow(window), &screen) ? (screen.w, screen.h) : (int.MaxValue, int.MaxValue);
        }
    }

    /// <summary>Sets the size of the window, or the resolution of the screen in full-screen mode.</summary>
    public void SetResolution(int width, int height)
    {
        SDL_DisplayMode closest;
        if (mode == ScreenMode.FullScreen
            && SDL_GetClosestFullscreenDisplayMode(SDL_GetDisplayForWindow(window), width, height, 0, false, &closest))
            SDL_SetWindowFullscreenMode(window, &closest);
        else
        {
            SDL_SetWindowSize(window, width, height);
            // Centres the window, so that it doesn't extend beyond the screen.
            SDL_SetWindowPosition(window, (int)SDL_WINDOWPOS_CENTERED, (int)SDL_WINDOWPOS_CENTERED);
        }
    }

    /// <summary>
    /// Enables or disables text input events. Position and size tell where the text is, so that an input method can place its window.
    /// </summary>
    public void WantText(bool wanted, Vector2 position = default, Vector2 size = default)
    {
        if (!wanted)
        {
            SDL_StopTextInput(window);
            return;
        }
        var area = new SDL_Rect { x = (int)position.X, y = (int)position.Y, w = (int)size.X, h = (int)size.Y };
        SDL_SetTextInputArea(window, &area, 0);
        // Starting again would discard the text that an input method is composing.
        if (!SDL_TextInputActive(window))
            SDL_StartTextInput(window);
    }

    /// <summary>Shows the frame that was drawn.</summary>
    public void Present()
    {
        if (!isHidden && !isShown)
            isShown = SDL_ShowWindow(window);
        SDL_GL_SwapWindow(window);
    }

    public void Dispose()
    {
        if (Main == this)
            Main = null;
        if (context != null)
            SDL_GL_DestroyContext(context);
        if (window != null)
            SDL_DestroyWindow(window);
        SDL_Quit();
    }
}
