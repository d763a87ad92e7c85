/*
 * Drives the focus with keys and a simulated gamepad on a stage of 1920 × 1080, and checks which
 * element has the focus and which buttons were clicked. The constructor builds the shared buttons
 * and the slider; each test may add panels, lists or fields, then feeds input and steps the stage
 * so that it takes effect. Clicks are collected by name in one list. Focus, cursor lock and
 * devices are static, so tests have to put back what they change.
 */
using Engine.Input;
using Engine.Interface;
using Xunit;

namespace EngineTests;

/// <summary>
/// Two rows of buttons, the last of them the main button, with a slider below. Behind them is an invisible button, which the focus skips.
/// </summary>
public sealed class FocusKeysTests : IDisposable
{
    readonly InterfaceStage stage = new();
    readonly List<string> pressed = [];
    readonly Slider slider;

    public FocusKeysTests()
    {
        // It is added first, so the other elements lie in front of it although it fills the whole
        // stage.
        stage.Add(new Button { Name = "behind" }, 0, 0, 1920, 1080);
        foreach (var (name, x, y) in new[] { ("a", 0, 0), ("b", 200, 0), ("c", 0, 100), ("d", 200, 100) })
        {
            var button = stage.Add(new Button { Name = name, Text = name }, x, y, 100, 50);
            button.Clicked += () => pressed.Add(name);
            button.SetClass("primary", name == "d");
        }
        slider = stage.Add(new Slider { Name = "slider" }, 0, 200, 300, 40);
        slider.Style.BackgroundColor = Color.White;
        stage.Step();
    }

    /// <summary>
    /// The focus and the shown roots are static and would otherwise leak into the next test.
    /// </summary>
    public void Dispose()
    {
        Focus.Set(null);
        Roots.Hide(stage.Root);
    }

    [Fact]
    public void Keys_reach_everything_that_can_be_clicked()
    {
        // The second Right stays on b, as nothing is further right in that row. Tab follows the
        // order of the elements and wraps from the slider to a.
        foreach (var (key, at) in new[]
        {
            (Key.Tab, "a"), (Key.Right, "b"), (Key.Right, "b"), (Key.Down, "d"), (Key.Left, "c"), (Key.Down, "slider"),
            (Key.Up, "c"), (Key.Tab, "d"), (Key.Tab, "slider"), (Key.Tab, "a"),
        })
        {
            stage.Press(key);
            Assert.Equal(at, Focus.Current?.Name);
        }
        // The focus is on a here, so Enter clicks that and not the main button. Shift and Tab then
        // go back to the slider, where Right changes the value by 0.05 instead of moving the
        // focus.
        stage.Press(Key.Enter);
        stage.Press(Key.LeftShift, Key.Tab);
        stage.Press(Key.Right);
        Assert.Equal(("a", 0.05f), (string.Join(' ', pressed), slider.Value));
    }

    [Fact]
    public void Enter_presses_the_main_button_of_the_topmost_panel()
    {
        // Nothing has the focus yet, so Enter goes to the main button.
        stage.Press(Key.Enter);
        Assert.Equal("d", string.Join(' ', pressed));

        // This puts the focus on a, which the new panel then covers. Enter must click the main
        // button in front, not the focused one behind.
        stage.Press(Key.Tab);
        stage.Add(new Element(), 0, 0, 1920, 1080);
        var answer = stage.Add(new Button { Name = "yes", Text = "Yes" }, 500, 500, 100, 50);
        answer.AddClass("primary");
        answer.Clicked += () => pressed.Add("yes");
        stage.Step();
        stage.Press(Key.Enter);
        Assert.Equal("d yes", string.Join(' ', pressed));
        // Tab skips the covered buttons, so the answer is the one element it can reach.
        stage.Press(Key.Tab);
        Assert.Equal(answer, Focus.Current);
    }

    /// <summary>A shop with more goods than can be seen, whose button below them takes money.</summary>
    [Fact]
    public void A_gamepad_reaches_the_end_of_a_list_and_pays_only_on_purpose()
    {
        // Every pad event below carries the same device number, 7, and the pad is removed at the
        // end because the devices outlive the test.
        Devices.Feed(new InputEvent(InputKind.PadAdded) { Device = 7 });
        var list = stage.Add(new ScrollView(), 400, 0, 200, 150);
        for (var i = 0; i < 40; i++)
            list.Content.Add(new Button { Name = $"{i}", Text = $"{i}", Style = { Height = 60 } });
        // The main button from the constructor has to give up its class, or there would be two
        // candidates once the buy button is added.
        foreach (var other in stage.Root.Children.Where(static other => other.HasClass("primary")))
            other.RemoveClass("primary");
        stage.Add(new Button { Name = "tab", Text = "Tab" }, 560, 220, 60, 40);
        var buy = stage.Add(new Button { Name = "buy", Text = "Buy" }, 400, 160, 200, 40);
        buy.AddClass("primary");
        buy.AddClass("pays");
        buy.Clicked += () => pressed.Add("buy");
        stage.Step();
        // A main button with the class "pays" takes two presses: the first only moves the focus to
        // it, with no click counted, and the second clicks.
        Press(PadButton.South);
        Assert.Equal((0, "buy"), (pressed.Count, Focus.Current?.Name));
        Press(PadButton.South);
        Assert.Equal(["buy"], pressed);

        // The first step starts from the chosen item.
        list.Content.Children[1].AddClass("selected");
        // With no focus, the step counts from item 1, so going up lands on item 0.
        Focus.Set(null);
        Press(PadButton.DpadUp);
        Assert.Equal("0", Focus.Current?.Name);
        // Without a main button, the first press shows where the focus is. A disabled main button isn't replaced.
        Focus.Set(null);
        buy.IsEnabled = false;
        Press(PadButton.South);
        Assert.Null(Focus.Current);
        buy.IsEnabled = true;
        buy.RemoveClass("primary");
        // With no main button left, the press focuses the selected item 1 without clicking it.
        Press(PadButton.South);
        Assert.Equal("1", Focus.Current?.Name);
        buy.AddClass("primary");
        Focus.Set(list.Content.Children[0]);
        // The button named "tab" reaches further right than the list, 620 against 600 px, yet the
        // step goes to the main button.
        Press(PadButton.DpadRight);
        Assert.Equal("buy", Focus.Current?.Name);

        // The right stick scrolls, whatever has the focus.
        Devices.Feed(new InputEvent(InputKind.PadAxis, (int)PadAxis.RightY) { Device = 7, Amount = new(1, 0) });
        for (var i = 0; i < 100; i++)
            stage.Step();
        // The content is 40 × 60 = 2400 px high and the view 150 px, so scrolling ends at 2250
        // however long the stick is held.
        Assert.Equal(40 * 60 - 150, list.Offset.Y);
        Devices.Feed(new InputEvent(InputKind.PadRemoved) { Device = 7 });
        stage.Step();

        void Press(PadButton button)
        {
            // Down and up get a step each, so the press is seen as held for one frame.
            foreach (var kind in new[] { InputKind.PadButtonDown, InputKind.PadButtonUp })
            {
                Devices.Feed(new InputEvent(kind, (int)button) { Device = 7 });
                stage.Step();
            }
        }
    }

    /// <summary>The Enter key sends the text of the field, until a dialog is in front of it.</summary>
    [Fact]
    public void A_dialog_takes_the_keys_from_the_text_field_behind_it()
    {
        var sent = 0;
        var field = stage.Add(new TextField { Value = "Ada" }, 500, 300, 300, 50);
        field.Submitted += () => sent++;
        stage.Step();
        // The focus belongs on the input inside the field, not on the field itself.
        Focus.Set(field.Input);
        stage.Press(Key.Enter);
        Assert.Equal(1, sent);
        stage.Add(new Element(), 0, 0, 1920, 1080);
        var answer = stage.Add(new Button { Name = "ok", Text = "OK" }, 900, 500, 100, 50);
        answer.AddClass("primary");
        answer.Clicked += () => pressed.Add("ok");
        stage.Step();
        // The field still had the focus when the dialog came, so a count that stays at 1 shows
        // that Enter no longer reaches it.
        stage.Press(Key.Enter);
        Assert.Equal((1, "ok"), (sent, string.Join(' ', pressed)));
    }

    [Fact]
    public void Arrow_keys_visit_a_whole_list_before_the_elements_below_it()
    {
        // The view shows 150 px, and with row 3 hidden, row 4 begins at 180 px, out of sight. The
        // buy button at 160 px is nearer to row 2, but the list has to be finished first, and the
        // way back up enters it at row 4.
        var list = stage.Add(new ScrollView(), 400, 0, 200, 150);
        for (var i = 0; i < 5; i++)
        {
            var row = new Button { Name = $"{i}", Text = $"{i}" };
            row.Style.Height = 60;
            // A hidden row is skipped.
            row.Style.Display = i == 3 ? Display.None : null;
            list.Content.Add(row);
        }
        stage.Add(new Button { Name = "buy", Text = "Buy" }, 400, 160, 200, 40);
        stage.Step();
        Focus.Set(list.Content.Children[0]);
        foreach (var (key, at) in new[]
        {
            (Key.Down, "1"), (Key.Down, "2"), (Key.Down, "4"), (Key.Down, "buy"),
            (Key.Up, "4"), (Key.Up, "2"), (Key.Up, "1"), (Key.Up, "0"),
            (Key.Left, "b"),
        })
        {
            stage.Press(key);
            stage.Step();
            Assert.Equal(at, Focus.Current?.Name);
        }
    }

    [Fact]
    public void A_gamepad_moves_the_focus_from_the_main_button()
    {
        Devices.Feed(new InputEvent(InputKind.PadAdded) { Device = 7 });
        stage.Add(new TextField { Value = "Ada" }, 0, 300, 300, 50);
        stage.Step();
        // With no focus, the stick starts from the main button d; a negative Y means up, which
        // leads to b.
        Assert.Equal("b", Push(0, -1));
        // The stick repeats only while it is held.
        Assert.Equal("b", Hold(0.3f));
        Push(0, 0);
        Assert.Equal("a", Push(-1, 0));
        Assert.Equal("a", Push(0, 0));
        Assert.Equal("c", Push(0, 1));
        // Held for a second, the stick repeats: from c to the slider and on to the text field, the
        // lowest element.
        Assert.Equal("text-input", Hold(1));
        // Inside a text the arrows move the cursor; only at the field's edges do they leave it.
        Push(0, 0);
        Press(PadButton.DpadUp);
        Assert.Equal("slider", Focus.Current?.Name);

        // A stick that is still held when a panel opens doesn't move the selection in it.
        Cursor.Lock = CursorLock.Locked;
        Push(0, -1);
        Cursor.Lock = CursorLock.Free;
        // The same second of holding moved the focus twice above. Here the push began while the
        // cursor was locked, so it counts for nothing until the stick has been at rest.
        Assert.Equal("slider", Hold(1));
        Push(0, 0);
        Assert.Equal("c", Push(0, -1));
        Push(0, 0);
        Devices.Feed(new InputEvent(InputKind.PadRemoved) { Device = 7 });
        stage.Step();

        string? Push(float x, float y)
        {
            // Both axes are sent each time, so a push also resets the axis that an earlier push
            // had moved.
            foreach (var (axis, way) in new[] { (PadAxis.LeftX, x), (PadAxis.LeftY, y) })
                Devices.Feed(new InputEvent(InputKind.PadAxis, (int)axis) { Device = 7, Amount = new System.Numerics.Vector2(way, 0) });
            return Hold(0.04f);
        }

        string? Hold(float seconds)
        {
            // Counts in steps of 0.02 s; the 0.04 s of a push are two steps.
            for (; seconds > 0; seconds -= 0.02f)
                stage.Step();
            return Focus.Current?.Name;
        }

        void Press(PadButton button)
        {
            // Both events arrive before the same step, so this also covers a press shorter than a
            // frame.
            Devices.Feed(new InputEvent(InputKind.PadButtonDown, (int)button) { Device = 7 });
            Devices.Feed(new InputEvent(InputKind.PadButtonUp, (int)button) { Device = 7 });
            stage.Step();
        }
    }

    [Fact]
    public void Keys_do_not_move_the_focus_while_the_mouse_turns_the_view()
    {
        Cursor.Lock = CursorLock.Locked;
        stage.Press(Key.Tab);
        stage.Press(Key.Enter);
        // Unlocked before the assertions, so that a failure doesn't leave the cursor locked for
        // other tests.
        Cursor.Lock = CursorLock.Free;
        Assert.Null(Focus.Current);
        Assert.Empty(pressed);
    }
}
