using System.Runtime.InteropServices;
using Engine.Input;
using Engine.Interface;
using Engine.Platform;

namespace PicturesTests;

/// <summary>
/// Holds the test process's only drawer, which belongs to the first thread that opens the stage, and a game loop that tests move by hand.
/// </summary>
static class Stage
{
    const float FrameLength = 1 / 30f;

    static readonly ManualClock clock = new();
    static Window? window;
    static GameLoop? loop;

    /// <summary>Frame whose contents are collected but not shown.</summary>
    static readonly FramePacket unseen = new();

    static bool isPassing;

    /// <summary>
    /// True while frames leave out the window's camera, except for pictures taken by Shoot. Speeds up long tests with few pictures.
    /// </summary>
    internal static bool IsUnseen { get; set; }

    internal static IDrawer Drawer { get; private set; } = null!;

    /// <summary>True for measurements: frames run as in the game and don't wait for worker threads.</summary>
    internal static bool IsMeasured { get; set; }

    /// <summary>True for tests that never look at a picture: nothing is drawn.</summary>
    internal static bool IsBlind { get; set; }

    /// <summary>Opens an empty scene with a new game loop.</summary>
    internal static void Open(int width = 1280, int height = 720)
    {
        if (window == null)
        {
            SDL.SDL3.SDL_SetHint(SDL.SDL3.SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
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

    /// <summary>Shows a scene in a window until the window is closed.</summary>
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

    /// <summary>
    /// Runs like Run, but only the last four frames draw the window's camera, which is most of the work. For pictures of a late state.
    /// </summary>
    internal static void Pass(float seconds)
    {
        for (var time = 0f; time < seconds; time += FrameLength)
        {
            isPassing = time < seconds - 4 * FrameLength;
            Step();
        }
        isPassing = false;
    }

    /// <summary>Takes a picture now, even while IsUnseen. Draws four frames first, because shadows build up from frame to frame.</summary>
    internal static Picture Shoot()
    {
        (var wasUnseen, IsUnseen) = (IsUnseen, false);
        for (var i = 0; i < 4; i++)
            Step(1 / 60d);
        IsUnseen = wasUnseen;
        return Graphics.Read();
    }

    /// <summary>Runs until the task has ended, without drawing the window's camera.</summary>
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

    /// <summary>Runs until everything has loaded and a second passes without allocations, but at most 30 seconds.</summary>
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

    /// <summary>Waits until the last pixel is drawn.</summary>
    internal static void WaitForPicture() => window!.Gl.Finish();
}
