using System.Runtime.InteropServices;
using Engine.Input;
using Engine.Interface;
using Engine.Platform;

namespace PicturesTests;

/// The one drawer of a test process, on the thread that asks for it first, and a loop moved by hand.
static class Stage
{
    const float FrameLength = 1 / 30f;

    static readonly ManualClock clock = new();
    static Window? window;
    static GameLoop? loop;

    /// Of frames whose picture nobody sees.
    static readonly FramePacket unseen = new();

    static bool isPassing;

    /// Time passes, and the window's camera draws nothing but what is shot: for long tests with few pictures.
    internal static bool IsUnseen { get; set; }

    internal static IDrawer Drawer { get; private set; } = null!;

    /// Whatever is measured runs as players see it, and doesn't wait for other threads.
    internal static bool IsMeasured { get; set; }

    /// Of tests that ask where things are and never look.
    internal static bool IsBlind { get; set; }

    /// An empty scene before a new loop.
    internal static void Open(int width = 1280, int height = 720)
    {
        if (window == null)
        {
            Environment.SetEnvironmentVariable("SDL_VIDEO_DRIVER", "offscreen");
            window = new Window("Pictures", 64, 64, isHidden: true);
            Drawer = new OpenGlDrawer(window.Gl, new Vector2(width, height), isOffscreen: true);
            Graphics.DrawWith(Drawer);
        }
        else if (!loop!.MainThread.IsCurrent)
            throw new InvalidOperationException("The cases of a class that draws must all run on one thread.");
        if (Scene.Active != Scene.Main)
            Scene.Active.Unload();
        Scene.Open("Stage");
        loop = new GameLoop(clock);
        if (!IsMeasured)
            Workers.KeepPaceWith(loop);
        loop.ReadInput += Devices.BeginFrame;
        loop.ReadInput += Roots.ReadInput;
        loop.Render += Roots.Update;
        loop.Render += IsMeasured ? static () => Graphics.DrawFrame(WaitForPicture) : DrawFrame;
    }

    /// Shows a scene in a window until that is closed.
    internal static void Show(string title, Action build)
    {
        using var shown = new Window(title, 1280, 720) { WaitsForScreen = true };
        var drawer = new OpenGlDrawer(shown.Gl, shown.Size);
        Graphics.DrawWith(drawer);
        shown.Resized += size => drawer.ScreenSize = size;
        Focus.TextWanted += (wanted, place) => shown.WantText(wanted, place.Position, place.Size);
        var live = loop = new GameLoop(new SystemClock());
        shown.Closing += live.Quit;
        live.ReadInput += shown.ReadEvents;
        live.ReadInput += Devices.BeginFrame;
        live.ReadInput += Roots.ReadInput;
        live.Render += () =>
        {
            Roots.Update();
            Graphics.DrawFrame();
            shown.Present();
        };
        build();
        live.Run();
    }

    internal static void Run(float seconds)
    {
        for (var time = 0f; time < seconds; time += FrameLength)
            Step();
    }

    /// As Run, but only the last frames draw what the window's camera sees, which is most of the work. For pictures that show
    /// how something stands after a while.
    internal static void Pass(float seconds)
    {
        for (var time = 0f; time < seconds; time += FrameLength)
        {
            isPassing = time < seconds - 4 * FrameLength;
            Step();
        }
        isPassing = false;
    }

    /// What happens now, though it is unseen. Shadows follow from frame to frame.
    internal static Picture Shoot()
    {
        (var wasUnseen, IsUnseen) = (IsUnseen, false);
        for (var i = 0; i < 4; i++)
            Step(1 / 60d);
        IsUnseen = wasUnseen;
        return Graphics.Read();
    }

    /// Until it is done, drawing nothing.
    internal static void Pass(Task task)
    {
        isPassing = true;
        while (!task.IsCompleted)
            Step();
        isPassing = false;
        task.GetAwaiter().GetResult();
    }

    static void DrawFrame()
    {
        if (IsBlind)
            return;
        if (!isPassing && !IsUnseen)
        {
            Graphics.DrawFrame();
            return;
        }
        Graphics.Collect(unseen);
        foreach (ref var view in CollectionsMarshal.AsSpan(unseen.Views))
            if (view.Target == null)
                (view.Clear, view.Solid, view.SeenThrough, view.Passes) = (ClearFlags.Nothing, default, default, default);
        Drawer.Draw(unseen);
    }

    /// Until all that loads on the side is there, and a second leaves nothing to the garbage collector; half a minute at most.
    internal static void Settle()
    {
        const int longest = 900;
        var quiet = 0;
        for (var frame = 0; frame < longest && quiet < 30; frame++)
        {
            var allocated = GC.GetAllocatedBytesForCurrentThread();
            Step();
            WaitForPicture();
            quiet = GC.GetAllocatedBytesForCurrentThread() == allocated ? quiet + 1 : 0;
        }
    }

    internal static void Step(double seconds = FrameLength)
    {
        clock.Advance(seconds);
        loop!.Step();
    }

    /// Until the last pixel is drawn.
    internal static void WaitForPicture() => window!.Gl.Finish();
}
