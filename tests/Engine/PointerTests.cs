/*
 * Tests how pointer input reaches interface elements: the route of events, capture and clicks,
 * picking by position, and scrolling. Each test builds elements on a stage, calls Step so that
 * they are laid out, and then sends input; handlers write to the heard list, whose order is what
 * most assertions compare.
 */
using Engine.Input;
using Engine.Interface;
using Xunit;

namespace EngineTests;

public class PointerTests
{
    readonly InterfaceStage stage = new();
    readonly List<string> heard = [];

    [Fact]
    public void Events_go_down_to_the_target_and_back_up()
    {
        var outer = stage.Add(new Element { Name = "outer" }, 0, 0, 400, 400);
        var inner = new Element { Name = "inner" };
        inner.Style.Width = inner.Style.Height = 100;
        outer.Add(inner);
        outer.On<PointerDownEvent>(e => heard.Add($"down {e.Target.Name}"), onWayDown: true);
        outer.On<PointerDownEvent>(_ => heard.Add("up"));
        inner.On<PointerDownEvent>(e => heard.Add($"target {e.LocalPosition.X}"));
        stage.Step();
        stage.Pointer(InputKind.PointerDown, 30, 40);
        Assert.Equal(["down inner", "target 30", "up"], heard);

        heard.Clear();
        // Stopping at the target keeps the event from going back up to outer. The handler on the
        // way down has run by then, and the target's earlier handler is still heard.
        inner.On<PointerDownEvent>(e => e.Stop());
        stage.Pointer(InputKind.PointerDown, 30, 40);
        Assert.Equal(["down inner", "target 30"], heard);
    }

    [Fact]
    public void A_click_needs_press_and_release_on_the_same_element()
    {
        var button = stage.Add(new Element(), 0, 0, 100, 100);
        button.Add(new Label { Text = "press" });
        button.On<PointerDownEvent>(e =>
        {
            // Capture brings the release at (500, 500) to the button, which hears "up" there but
            // no click, since the pointer is no longer over it. Capture ends after the release in
            // both cases, hence "lost" comes last.
            Pointers.Capture(e.PointerId, button);
            e.Stop();
        });
        button.On<ClickEvent>(_ => heard.Add("click"));
        button.On<PointerUpEvent>(_ => heard.Add("up"));
        button.On<PointerCaptureLostEvent>(_ => heard.Add("lost"));
        stage.Step();

        stage.Click(20, 90);
        Assert.Equal(["up", "click", "lost"], heard);

        heard.Clear();
        stage.Pointer(InputKind.PointerDown, 10, 10);
        stage.Pointer(InputKind.PointerUp, 500, 500);
        Assert.Equal(["up", "lost"], heard);

        heard.Clear();
        button.IsEnabled = false;
        stage.Click(20, 90);
        Assert.DoesNotContain("click", heard);
    }

    [Fact]
    public void Clicks_pass_through_elements_that_ignore_pointers_but_not_to_hidden_ones()
    {
        stage.Add(new Element { Name = "below" }, 0, 0, 200, 200);
        var cover = stage.Add(new Element { Name = "cover", Picking = Picking.Ignore }, 0, 0, 200, 200);
        var child = new Element { Name = "child" };
        child.Style.Width = child.Style.Height = 50;
        // The child is shown from x = 100 to 150, so picking must follow the translation: 120 hits
        // it, while 20 meets only the cover and falls through to the element below.
        child.Style.Translate = new System.Numerics.Vector2(100, 0);
        cover.Add(child);
        stage.Step();

        Assert.Equal("child", stage.Root.PickAt(new(120, 20))?.Name);
        Assert.Equal("below", stage.Root.PickAt(new(20, 20))?.Name);
        child.Style.Visibility = Visibility.Hidden;
        stage.Step();
        Assert.Equal("below", stage.Root.PickAt(new(120, 20))?.Name);
        Assert.Null(stage.Root.PickAt(new(float.NaN, 0)));
    }

    [Fact]
    public void Dragging_a_list_with_a_finger_clicks_nothing()
    {
        var list = stage.Add(new ScrollView(), 0, 0, 200, 200);
        for (var i = 0; i < 10; i++)
        {
            var row = new Element();
            row.Style.Height = 100;
            // Each row captures the pointer as a button would, so the list must still be able to
            // take over the drag.
            row.On<PointerDownEvent>(e => Pointers.Capture(e.PointerId, row));
            row.On<ClickEvent>(_ => heard.Add("click"));
            list.Content.Add(row);
        }
        stage.Step();
        stage.Pointer(InputKind.PointerDown, 50, 150, device: 3);
        // The content follows the finger by 50, so the finger stays over the same row (150 + 0 =
        // 100 + 50). Only the drag itself can prevent the click.
        stage.Pointer(InputKind.PointerMove, 50, 100, device: 3);
        stage.Pointer(InputKind.PointerUp, 50, 100, device: 3);
        Assert.Empty(heard);
        Assert.Equal(50, list.Offset.Y);

        Devices.Feed(new InputEvent(InputKind.Wheel) { Position = new(50, 50), Amount = new(0, -100) });
        stage.Step();
        // Ten rows of 100 in a view of 200 leave at most 1000 - 200 = 800 to scroll, and the
        // wheel's large amount must stop there.
        Assert.Equal(800, list.Offset.Y);
    }
}
