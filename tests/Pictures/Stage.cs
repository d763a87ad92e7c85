using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace PicturesTests;

/// The one drawer of a test process, on the thread that asks for it first, and a loop moved by hand.
static unsafe class Stage
{
    const float FrameLength = 1 / 30f;

    static readonly ManualClock clock = new();

    internal static GL Gl { get; private set; } = null!;

    static GameLoop? loop;

    /// An empty scene before a new loop.
    internal static void Open(int width = 1280, int height = 720)
    {
        if (loop == null)
        {
            Gl = OpenContext();
            Graphics.DrawWith(new OpenGlDrawer(Gl, new Vector2(width, height), isOffscreen: true));
        }
        else if (!loop.MainThread.IsCurrent)
            throw new InvalidOperationException("The cases of a class that draws must all run on one thread.");
        if (Scene.Active != Scene.Main)
            Scene.Active.Unload();
        Scene.Open("Stage");
        loop = new GameLoop(clock);
        loop.Render += Graphics.DrawFrame;
    }

    internal static void Run(float seconds)
    {
        for (var time = 0f; time < seconds; time += FrameLength)
            Step();
    }

    internal static void Step()
    {
        clock.Advance(FrameLength);
        loop!.Step();
    }

    static GL OpenContext()
    {
        Environment.SetEnvironmentVariable("SDL_VIDEO_DRIVER", "offscreen");
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
            throw new InvalidOperationException(SDL_GetError());
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 4);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 5);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        var window = SDL_CreateWindow("hidden"u8, 64, 64, SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
        if (SDL_GL_CreateContext(window) == null)
            throw new InvalidOperationException(SDL_GetError());
        return GL.GetApi(name => SDL_GL_GetProcAddress(name));
    }
}
