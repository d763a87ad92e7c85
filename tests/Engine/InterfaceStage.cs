/*
 * Gives interface tests a root element, a clock moved by hand and a game loop, so that input and
 * layout run without a window. The constructor fills the asset store with fonts before the root is
 * shown. Each input helper feeds events to Devices and then runs a frame, so a test can check the
 * effect as soon as the helper returns.
 */
using System.Numerics;
using Engine.Assets;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine;

namespace EngineTests;

/// <summary>A root element of 1920 × 1080 in which a test clicks and types.</summary>
sealed class InterfaceStage
{
    readonly ManualClock clock = new();
    readonly GameLoop loop;

    internal InterfaceStage()
    {
        // True ranks above false, so the named font wins, and otherwise some other font is taken.
        // Without a font MaxBy returns null and the reading below throws.
        var font = Directory.EnumerateFiles("/usr/share/fonts", "*", SearchOption.AllDirectories)
            .Where(path => Path.GetExtension(path) is ".ttc" or ".otf" or ".ttf")
            .MaxBy(path => path.EndsWith("SansCJK-Regular.ttc", StringComparison.Ordinal))!;
        foreach (var name in new[] { "Fonts/Regular.otf", "Fonts/Bold.otf" })
            Assets.Add(name, "font", File.ReadAllBytes(font));
        AssetStore.Open("test", Assets);
        loop = new GameLoop(clock);
        // Handlers run in the order in which they are added: the devices must take in the fed
        // events before the roots read them.
        loop.ReadInput += Devices.BeginFrame;
        loop.ReadInput += Roots.ReadInput;
        Graphics.DrawWith(new NullDrawer { ScreenSize = new Vector2(1920, 1080) });
        loop.Render += Roots.Update;
        Roots.Show(Root);
    }

    internal MemoryAssets Assets { get; } = new();

    internal Root Root { get; } = new();

    internal T Add<T>(T element, float x, float y, float width, float height) where T : Element
    {
        element.Style.Position = Position.Absolute;
        element.Style.Left = x;
        element.Style.Top = y;
        element.Style.Width = width;
        element.Style.Height = height;
        Root.Add(element);
        return element;
    }

    internal void Step()
    {
        clock.Advance(0.02);
        loop.Step();
    }

    /// <summary>Runs frames until the task has ended. Parts of it may run on other threads.</summary>
    internal T Wait<T>(Task<T> task)
    {
        // No time limit applies, so a task that never ends hangs the test. GetResult throws the
        // task's own exception, not an AggregateException.
        while (!task.IsCompleted)
            Step();
        return task.GetAwaiter().GetResult();
    }

    internal void Pointer(InputKind kind, float x, float y, int device = 0)
    {
        Devices.Feed(new InputEvent(kind, kind == InputKind.PointerMove ? 0 : 1) { Position = new Vector2(x, y), Device = device });
        Step();
    }

    internal void Click(float x, float y)
    {
        Pointer(InputKind.PointerDown, x, y);
        Pointer(InputKind.PointerUp, x, y);
    }

    internal void Press(params Key[] keys)
    {
        // The keys are down together before the first is released, so several of them act as a
        // combination within one frame.
        foreach (var key in keys)
            Devices.Feed(new InputEvent(InputKind.KeyDown, (int)key));
        foreach (var key in keys)
            Devices.Feed(new InputEvent(InputKind.KeyUp, (int)key));
        Step();
    }

    internal void Type(string text, InputKind kind = InputKind.Text)
    {
        Devices.Feed(new InputEvent(kind) { Text = text });
        Step();
    }
}
