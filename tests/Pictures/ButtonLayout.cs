using Engine.Input;
using Engine.Interface;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>The player drags a touch button to another place and enlarges it, and finds it there in the game.</summary>
public class ButtonLayout : CoursePicture
{
    const int Finger = 1;

    protected override Picture Take()
    {
        Camera.Object.Destroy();
        Define.platformType = EPlatformType.Mobile;
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        var opening = PlayHud.Open();
        for (var frames = 0; frames < 300 || !opening.IsCompleted; frames++)
            Run(1 / 60d);
        TestGround.WaitFor(PopupManager.CreateInstance());
        var before = Center("btn-jump");
        UIManager.Open<AdjustControlPanel>().Forget();
        Run(1);
        Assert.InRange(Vector2.Distance(before, Center("btn-jump", "canvas-adjustControl")), 0, 4);
        var wanted = new Vector2(900, 300);
        Drag(Center("btn-jump", "canvas-adjustControl"), wanted, release: false);
        var editor = Graphics.Read();
        Touch(InputKind.PointerUp, wanted);
        Run(0.2);
        Tap("btn-save");
        Run(1);
        Assert.False(UIManager.TryGetPanel<AdjustControlPanel>(PanelEnum.AdjustControl, out _));
        Assert.InRange(Vector2.Distance(wanted, Center("btn-jump")), 0, 4);
        Touch(InputKind.PointerDown, wanted);
        Run(0.1);
        Touch(InputKind.PointerUp, wanted);
        Assert.IsType<ActionJumpState>(TestGround.Player.FsmComp.CurrentState);
        Run(2);

        // Leaves the editor without saving: the button returns to its place.
        UIManager.Open<AdjustControlPanel>().Forget();
        Run(1);
        Drag(Center("btn-jump", "canvas-adjustControl"), new Vector2(500, 200), release: true);
        Tap("btn-quit");
        Tap("btn-cancel");
        Run(1);
        Assert.InRange(Vector2.Distance(wanted, Center("btn-jump")), 0, 4);
        UIManager.Open<AdjustControlPanel>().Forget();
        Run(1);
        Tap("btn-reset");
        Tap("btn-confirm");
        Tap("btn-save");
        Run(1);
        Assert.InRange(Vector2.Distance(before, Center("btn-jump")), 0, 4);
        return editor;
    }

    static void Drag(Vector2 from, Vector2 to, bool release)
    {
        Touch(InputKind.PointerDown, from);
        Run(0.1);
        Touch(InputKind.PointerMove, (from + to) / 2);
        Run(0.1);
        Touch(InputKind.PointerMove, to);
        Run(0.1);
        if (release)
            Touch(InputKind.PointerUp, to);
        Run(0.1);
    }

    static void Tap(string button)
    {
        Touch(InputKind.PointerDown, Center(button));
        Run(0.1);
        Touch(InputKind.PointerUp, Center(button));
        Run(0.5);
    }

    static void Touch(InputKind kind, Vector2 at) =>
        Devices.Feed(new InputEvent(kind, (int)MouseButton.Left) { Device = Finger, Position = at });

    static void Run(double seconds) => TestGround.Hold("", seconds, Roots.Update);

    /// <summary>Returns the middle, in pixels, of the topmost visible element with this name.</summary>
    static Vector2 Center(string name, string within = "")
    {
        var root = UIManager.RootView;
        return (within == "" ? root : root.Find(within)!).Walk().Last(element => element.Name == name && IsSeen(element)).WorldBox.Center
            * root.PixelsPerUnit;
    }

    static bool IsSeen(Element? element)
    {
        for (; element != null; element = element.Parent)
            if (element.Resolved.Display == Display.None)
                return false;
        return true;
    }
}
