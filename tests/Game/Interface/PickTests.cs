/*
 * Drives the pick tool with made-up pointer input over three square slots and checks which slot is
 * told what, in order. Do feeds one event, steps the stage and ticks the tool. The tool then calls
 * the Slot registered for the element, which acts as item, source and target at once. Slots write
 * into the inherited static list, and Heard empties it between checks.
 */
using System.Numerics;
using Engine.Input;
using Engine.Interface;

namespace GameTests.Interface;

public class PickTests : PanelStage
{
    readonly PickTool tool = new();

    public PickTests()
    {
        // The slots span 100 to 200, 300 to 400 and 500 to 600, and the pointer stays at a height
        // of 10 within them. The last one refuses items.
        Place(100);
        Place(300);
        Place(500).Takes = false;
    }

    [Fact]
    public void Items_are_dragged_or_clicked_from_slot_to_slot()
    {
        // A movement of only a few pixels between press and release is a click, not a drag.
        Move(110);
        Press(110);
        // 15 pixels from the press stay below the limit for a drag; the 30 after the next press
        // pass it.
        Move(125);
        Release(125);
        Assert.Empty(heard);

        Press(110);
        Move(140);
        Move(310);
        // A second move on the same spot must not report another enter.
        Move(310);
        Release(310);
        Assert.Equal(["100 starts", "300 enters", "300 takes", "100 drops"], Heard());

        // An item that is released over its own slot stays in the hand until the next click. If the next slot doesn't take it, it goes
        // back.
        Press(110);
        Move(140);
        Release(140);
        Assert.True(tool.IsPicking);
        Move(510);
        // A press is enough to put down a carried item. The slot at 500 refuses without adding a
        // line, so the source's cancel comes next.
        Press(510);
        Assert.Equal(["100 starts", "100 enters", "100 leaves", "500 enters", "100 cancels"], Heard());
        Assert.False(tool.IsPicking);
    }

    string[] Heard()
    {
        string[] lines = [.. heard];
        heard.Clear();
        return lines;
    }

    Slot Place(float x)
    {
        var element = new Element();
        element.Style.Position = Position.Absolute;
        element.Style.Left = x;
        element.Style.Top = 0;
        element.Style.Width = 100;
        element.Style.Height = 100;
        UIManager.RootView.Add(element);
        var slot = new Slot($"{x}", heard);
        tool.Register(element, slot);
        return slot;
    }

    void Move(float x) => Do(InputKind.PointerMove, x);

    void Press(float x) => Do(InputKind.PointerDown, x);

    void Release(float x) => Do(InputKind.PointerUp, x);

    void Do(InputKind kind, float x)
    {
        // The way is measured from the last position, so it is worked out before the event is fed.
        var way = kind == InputKind.PointerMove ? new Vector2(x - Devices.MousePosition.X, 0) : default;
        Devices.Feed(new InputEvent(kind, kind == InputKind.PointerMove ? 0 : 1) { Position = new Vector2(x, 10), Amount = way });
        stage.Step();
        tool.Tick();
    }

    sealed class Slot(string name, List<string> heard) : IPickInstance, IPickSource, IPickTarget
    {
        public PickItemType PickItemType => PickItemType.BagItem;
        public int MaxCoveredUiCount { get; set; }
        public bool Takes { get; set; } = true;
        public void Dispose() { }
        public bool OnPickStart(Vector2 pos) => Say("starts");
        public void OnPicking(IPickTarget? target, Vector2 pos) { }
        public void OnPickDrop(IPickTarget target, Vector2 pos) => Say("drops");
        public void OnPickCancel() => Say("cancels");
        public void OnClickSelf() => Say("is clicked");
        public void OnPickEnter(IPickSource source, Vector2 pos) => Say("enters");
        public void OnPickStay(IPickSource source, Vector2 pos) { }
        public void OnPickLeave(IPickSource source, Vector2 pos) => Say("leaves");
        public bool OnPickDrop(IPickSource source, Vector2 pos) => Takes && Say("takes");

        bool Say(string what)
        {
            heard.Add($"{name} {what}");
            return true;
        }
    }
}
