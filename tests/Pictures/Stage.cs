using Engine.Platform;
using Silk.NET.OpenGL;

namespace PicturesTests;

/// The one drawer of a test process, on the thread that asks for it first, and a loop moved by hand.
static class Stage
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
        return new Window("hidden", 64, 64, isHidden: true).Gl;
    }
}
