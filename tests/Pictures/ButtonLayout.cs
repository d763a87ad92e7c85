/*
 * Plays a whole session of moving the touch buttons, driven only by fed finger events. Take
 * measures the parts in the game before anything is moved, and that measurement is the yardstick
 * for the first comparison with the editor and for the last one after the reset. In between, the
 * point in wanted is what the saved jump button is held against. Touch only feeds an event and Run
 * lets time pass, so a gesture needs a Run between its events. Find works in interface units,
 * while Center and the touches are in pixels.
 */
using Engine.Input;
using Engine.Interface;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>
/// The editor shows each touch button where the game has it. The player drags some to other places, finds them there in the game, and then
/// resets all.
/// </summary>
public class ButtonLayout : CoursePicture
{
    /// <summary>
    /// Down, move and up carry the same device number, so they count as one finger.
    /// </summary>
    const int Finger = 1;

    /// <summary>Names of the movable parts that are visible on foot, in the editor and in the game.</summary>
    static readonly (string Editor, string Game)[] parts =
    [
        ("btn-jump", "btn-jump"), ("btn-dodge", "btn-dodge"), ("btn-crouch", "btn-crouch"), ("btn-handheldWheel", "btn-handheldWheel"),
        ("btn-joystick", "gp-joystickArea"), ("btn-sound", "gp-sound"), ("btn-mic", "gp-mic"), ("btn-poseWheel", "gp-poseWheel"),
        ("btn-defaultMap", "gp-defaultMap"),
    ];

    protected override Picture Take()
    {
        Camera.Object.Destroy();
        // Chosen before the ground and the HUD open, so both start out as on a phone.
        Define.platformType = EPlatformType.Mobile;
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        var opening = PlayHud.Open();
        // Lasts at least 300 frames, which is 5 s, and longer if the HUD isn't open by then.
        for (var frames = 0; frames < 300 || !opening.IsCompleted; frames++)
            Run(1 / 60d);
        TestGround.WaitFor(PopupManager.CreateInstance());
        var before = InGame();
        UIManager.Open<AdjustControlPanel>().Forget();
        Run(1);
        // The search is limited to the editor's canvas because most names exist in the game's HUD
        // too.
        AssertSame(before, [.. parts.Select(static part => Find(part.Editor, "canvas-adjustControl").WorldBox)]);
        foreach (var name in new[] { "btn-defaultMap", "btn-mic" })
            Drag(Center(name, "canvas-adjustControl"), Center(name, "canvas-adjustControl") + new Vector2(200, 60), release: true);
        var wanted = new Vector2(900, 300);
        // The finger stays down here so that the picture shows the editor in the middle of a drag.
        // The PointerUp after it ends the gesture.
        Drag(Center("btn-jump", "canvas-adjustControl"), wanted, release: false);
        var editor = Graphics.Read();
        Touch(InputKind.PointerUp, wanted);
        Run(0.2);
        Tap("btn-save");
        Run(1);
        Assert.False(UIManager.TryGetPanel<AdjustControlPanel>(PanelEnum.AdjustControl, out _));
        Assert.InRange(Vector2.Distance(wanted, Center("btn-jump")), 0, 4);
        // The map takes the health around it along.
        Assert.NotEqual(before[^1], InGame()[^1]);
        // Both centres must still coincide after the drag of btn-defaultMap, so the two parts have
        // moved as one.
        Assert.InRange(Vector2.Distance(Center("gp-miniMap"), Center("gp-playerStatus")), 0, 1);
        Touch(InputKind.PointerDown, wanted);
        Run(0.1);
        Touch(InputKind.PointerUp, wanted);
        // No time passes between lifting the finger and this check, so the state that the press
        // caused is still there.
        Assert.IsType<ActionJumpState>(TestGround.Player.FsmComp.CurrentState);
        Run(2);

        // Leaves the editor without saving: the button returns to its place.
        UIManager.Open<AdjustControlPanel>().Forget();
        Run(1);
        Drag(Center("btn-jump", "canvas-adjustControl"), new Vector2(500, 200), release: true);
        Tap("btn-quit");
        Tap("btn-cancel");
        Run(1);
        // The button must be where the last save put it, not at (500, 200).
        Assert.InRange(Vector2.Distance(wanted, Center("btn-jump")), 0, 4);
        UIManager.Open<AdjustControlPanel>().Forget();
        Run(1);
        Tap("btn-reset");
        Tap("btn-confirm");
        Tap("btn-save");
        Run(1);
        AssertSame(before, InGame());
        return editor;
    }

    /// <summary>
    /// The boxes have the order of parts, so arrays from different moments can be compared index by
    /// index. The last one is the map.
    /// </summary>
    static Rect[] InGame() => [.. parts.Select(static part => Find(part.Game).WorldBox)];

    /// <summary>
    /// Position and size may each be off by less than 4 units, measured as a distance: a shift of
    /// (3, 3) is 4.24 and fails.
    /// </summary>
    static void AssertSame(Rect[] expected, Rect[] boxes)
    {
        foreach (var ((part, _), wanted, box) in parts.Zip(expected, boxes))
            Assert.True(Vector2.Distance(wanted.Position, box.Position) < 4 && Vector2.Distance(wanted.Size, box.Size) < 4,
                $"{part} is at {box} instead of {wanted}.");
    }

    /// <summary>
    /// Goes through the middle, so a drag from (100, 100) to (300, 160) passes (200, 130). With
    /// release false the caller must feed the PointerUp itself.
    /// </summary>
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

    /// <summary>
    /// The button is looked up again for the release, so it must still be visible after the press.
    /// </summary>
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
    static Vector2 Center(string name, string within = "") => Find(name, within).WorldBox.Center * UIManager.RootView.PixelsPerUnit;

    /// <summary>
    /// Takes the last match of the walk, and throws if there is none. Elements without width are
    /// passed over.
    /// </summary>
    static Element Find(string name, string within = "") => (within == "" ? UIManager.RootView : UIManager.RootView.Find(within)!).Walk()
        .Last(element => element.Name == name && element.WorldBox.Width > 0 && IsSeen(element));

    /// <summary>
    /// Climbs up to the root, since an element is also invisible when one of its ancestors isn't
    /// displayed.
    /// </summary>
    static bool IsSeen(Element? element)
    {
        for (; element != null; element = element.Parent)
            if (element.Resolved.Display == Display.None)
                return false;
        return true;
    }
}
