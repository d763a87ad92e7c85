using Engine.Input;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Engine.Platform;

/// A native window with an OpenGL 4.5 context, or only the context when hidden. Belongs to the thread that made it.
public sealed unsafe partial class Window : IDisposable
{
    readonly SDL_Window* window;
    readonly SDL_GLContextState* context;
    readonly bool isHidden;
    ScreenMode mode;
    bool isShown;

    /// It appears with its first picture. Throws a PlatformException with a clear message where there is no display or no fit driver.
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

    /// The one that the player sees; null for a game without a window.
    public static Window? Main { get; private set; }

    public GL Gl { get; }

    /// In pixels, which on a high-density screen are more than the units that the window was made with.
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

    /// The player asked to close it.
    public event Action? Closing;

    public event Action<bool>? FocusChanged;

    /// Put away, or brought back.
    public event Action<bool>? MinimizedChanged;

    public event Action<Vector2>? Resized;

    /// Waits for the screen at each frame, so that the picture doesn't tear.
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
        }
    }

    /// The sizes that the screen can take, the largest first.
    public List<(int Width, int Height)> Resolutions()
    {
        var sizes = new List<(int, int)>();
        using var modes = SDL_GetFullscreenDisplayModes(SDL_GetDisplayForWindow(window));
        for (var i = 0; i < (modes?.Count ?? 0); i++)
            if (!sizes.Contains((modes![i].w, modes[i].h)))
                sizes.Add((modes[i].w, modes[i].h));
        // Some systems list nothing, and then the screen keeps the size that it has.
        var own = SDL_GetDesktopDisplayMode(SDL_GetDisplayForWindow(window));
        if (sizes.Count == 0 && own != null)
            sizes.Add((own->w, own->h));
        return sizes;
    }

    /// How many pictures a second the screen that the window is on shows at most. 0 when nobody knows.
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

    /// Of the screen that the window is on, as far as it is known.
    public (int Width, int Height) ScreenSize
    {
        get
        {
            SDL_Rect screen;
            return SDL_GetDisplayBounds(SDL_GetDisplayForWindow(window), &screen) ? (screen.w, screen.h) : (int.MaxValue, int.MaxValue);
        }
    }

    /// The size of the window, or of the screen in full screen.
    public void SetResolution(int width, int height)
    {
        SDL_DisplayMode closest;
        if (mode == ScreenMode.FullScreen
            && SDL_GetClosestFullscreenDisplayMode(SDL_GetDisplayForWindow(window), width, height, 0, false, &closest))
            SDL_SetWindowFullscreenMode(window, &closest);
        else
        {
            SDL_SetWindowSize(window, width, height);
            // Otherwise it could grow beyond the screen.
            SDL_SetWindowPosition(window, (int)SDL_WINDOWPOS_CENTERED, (int)SDL_WINDOWPOS_CENTERED);
        }
    }

    /// Text arrives as events until it is switched off. The area is where the text stands, for the window of an input method.
    public void WantText(bool wanted, Vector2 position = default, Vector2 size = default)
    {
        if (!wanted)
        {
            SDL_StopTextInput(window);
            return;
        }
        var area = new SDL_Rect { x = (int)position.X, y = (int)position.Y, w = (int)size.X, h = (int)size.Y };
        SDL_SetTextInputArea(window, &area, 0);
        // Started anew, an input method would forget what it is composing.
        if (!SDL_TextInputActive(window))
            SDL_StartTextInput(window);
    }

    /// Shows what was drawn.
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
