/*
 * Tests the controls of the interface on a stage that lays them out, takes pointer events and
 * moves on by steps. Each test puts controls at fixed places, steps so that layout and timers
 * catch up, and then clicks or drags at coordinates worked out from those places. Sizes that the
 * tests depend on are set by hand or by a small style sheet. xUnit makes a new instance, and so a
 * new stage, for each test.
 */
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using EngineTests;

namespace GameTests.Interface;

public class ControlTests
{
    readonly InterfaceStage stage = new();

    [Fact]
    public void A_button_looks_pressed_for_a_moment_and_can_ignore_fast_clicks()
    {
        var clicks = 0;
        var button = stage.Add(new MButton { onClick = () => clicks++ }, 0, 0, 100, 50);
        button.SetClickInterval(1);
        for (var i = 0; i < 60; i++)
            stage.Step();
        stage.Click(10, 10);
        Assert.Equal((1, true), (clicks, button.HasClass("press")));
        // Six steps are enough for the pressed look to end but too few for the click interval, so
        // the next click is ignored. After 60 more steps a click counts again.
        for (var i = 0; i < 6; i++)
            stage.Step();
        Assert.False(button.HasClass("press"));
        stage.Click(10, 10);
        Assert.Equal(1, clicks);
        for (var i = 0; i < 60; i++)
            stage.Step();
        stage.Click(10, 10);
        Assert.Equal(2, clicks);
    }

    [Fact]
    public void A_slider_of_whole_numbers_reports_each_value_once()
    {
        // The end of a drag is noted as a negative number, to tell it from values reported on the
        // way.
        var values = new List<float>();
        var slider = stage.Add(new MSlider { IsInteger = true, MinValue = 2, MaxValue = 6, onDragging = values.Add,
            onDraggingEnd = value => values.Add(-value) }, 0, 0, 400, 40);
        slider.DragContainer.Style.Height = 40;
        stage.Step();
        stage.Pointer(InputKind.PointerDown, 200, 10);
        // The range of 4 covers 400 pixels. 200 gives 2 + 0.5 * 4 = 4, 210 gives 4.1 and rounds to
        // 4 again, and 290 gives 4.9, so 5.
        stage.Pointer(InputKind.PointerMove, 210, 10);
        stage.Pointer(InputKind.PointerMove, 290, 10);
        stage.Pointer(InputKind.PointerUp, 290, 10);
        // A press beside the handle that doesn't move also changes the value.
        stage.Click(100, 10);
        Assert.Equal([4, 5, -5, 3, -3], values);
        Assert.Equal(3, slider.Value);
    }

    [Fact]
    public void A_slider_at_its_end_is_grabbed_by_either_half_of_its_handle()
    {
        var slider = stage.Add(new Slider { Value = 1 }, 0, 0, 400, 40);
        slider.DragContainer.Style.Height = 40;
        var handle = slider.Find("handle")!;
        handle.Style.Width = handle.Style.Height = 24;
        stage.Step();
        // At value 1 the middle of the handle is at 400, and it reaches from 388 to 412. So 410
        // lies outside the slider but still on its handle.
        stage.Pointer(InputKind.PointerDown, 410, 10);
        stage.Pointer(InputKind.PointerMove, 100, 10);
        stage.Pointer(InputKind.PointerUp, 100, 10);
        // 100 / 400 = 0.25: the value follows the pointer itself and doesn't keep the 10 pixels
        // between it and the middle of the handle.
        Assert.Equal(0.25f, slider.Value);
    }

    [Fact]
    public void Clicks_fold_select_drag_and_open_the_controls_for_choices()
    {
        var foldout = stage.Add(new MFoldout { Text = "More" }, 0, 0, 200, 100);
        foldout.Find("head")!.Style.Height = 40;
        foldout.Content.Add(new Label { Text = "Hidden" });
        var group = stage.Add(new MRadioButtonGroup { Choices = ["Low", "High"] }, 300, 0, 200, 100);
        foreach (var button in group.Children)
            button.Style.Height = 40;
        var scroller = stage.Add(new MScroller { HighValue = 300, Share = 0.25f }, 600, 0, 10, 400);
        var leaf = new TreeItem("leaf");
        var tree = stage.Add(new MTreeView { RootItems = [new TreeItem("root", leaf), new TreeItem("last")] }, 700, 0, 200, 400);
        stage.Step();
        stage.Step();
        stage.Click(10, 10);
        // The buttons are 40 high, so y = 50 falls on the second.
        stage.Click(310, 50);
        stage.Pointer(InputKind.PointerDown, 605, 50);
        // A share of 0.25 makes the handle 100 of 400 pixels long, which leaves 300 for 300
        // values. Moving it by 100 pixels therefore adds 100.
        stage.Pointer(InputKind.PointerMove, 605, 150);
        stage.Pointer(InputKind.PointerUp, 605, 150);
        stage.Click(710, 10);
        stage.Step();
        Assert.Equal((false, false), (foldout.Value, foldout.Content.IsShown));
        Assert.Equal(1, group.Value);
        Assert.Equal([false, true], group.Children.Cast<RadioButton>().Select(static button => button.Value));
        Assert.Equal(100, scroller.Value);
        Assert.Same(leaf, tree.ItemAt(1));
        // The first click opened the root and put the leaf at row 1. This one closes it, and
        // "last" moves up.
        stage.Click(710, 10);
        Assert.Equal("last", tree.ItemAt(1).Data);
    }

    [Fact]
    public void A_label_follows_a_value_and_a_language()
    {
        var language = "en";
        var box = new MInt32();
        var label = new MLabel();
        MLabel.GetStringFunc = key => key == "#hello" ? $"hello in {language}" : key;
        label.Text = "#hello";
        Assert.Equal("hello in en", label.Text);
        language = "zh";
        label.RefreshText();
        Assert.Equal("hello in zh", label.Text);
        // An empty text must also replace the remembered key, or refreshing would bring the
        // greeting back.
        label.Text = "";
        label.RefreshText();
        Assert.Equal("", label.Text);

        box.Value = -12;
        label.Bind(box);
        Assert.Equal("-12", label.Text);
        box.Value = 3;
        // After unbinding, the label keeps the last value it showed and ignores the 4.
        label.Unbind(box);
        box.Value = 4;
        Assert.Equal("3", label.Text);
    }

    [Fact]
    public void A_menu_opens_below_its_field_and_an_option_is_chosen_by_a_click()
    {
        var chosen = -1;
        var dropdown = stage.Add(new MDropdown(), 100, 100, 200, 50);
        dropdown.onChange += index => chosen = index;
        dropdown.SetOptionList(new[] { "a", "b", "c" }, 0);
        stage.Root.AddSheet(new StyleSheet(
            ".m-dropdown__menu { position: absolute; width: 200px } .m-dropdown__menu-item { height: 40px }"));
        stage.Step();
        stage.Click(150, 120);
        stage.Step();
        stage.Step();
        Assert.Equal(150, dropdown.Menu.WorldBox.Y);
        // The field ends at 150, where the menu begins. With items 40 high, 60 pixels further down
        // is the second one, index 1.
        stage.Click(150, 150 + 60);
        Assert.Equal(1, chosen);

        // If a handler refuses an option, the player can choose it again later.
        var attempts = 0;
        dropdown.onChange += _ =>
        {
            attempts++;
            dropdown.SetOption(0);
        };
        // Only clicks are counted as attempts, so SetOption must not call the handlers. If it did,
        // the handler above would also call itself.
        dropdown.SetOption(0);
        for (var i = 0; i < 2; i++)
        {
            stage.Click(150, 120);
            stage.Step();
            stage.Step();
            stage.Click(150, 150 + 60);
        }
        Assert.Equal(2, attempts);
    }

    [Fact]
    public void A_grid_shows_rows_of_slots()
    {
        var made = 0;
        var grid = stage.Add(new MGridViewPro(), 0, 0, 330, 400);
        grid.SetItemWidth(100);
        grid.SetSpaceX(10);
        grid.SetItemHeight(90);
        grid.SetSpaceY(10);
        grid.makeItem = () =>
        {
            made++;
            return new Label();
        };
        grid.bindItem = (slot, index) => ((Label)slot).Text = $"{index}";
        grid.itemsSource = Enumerable.Range(0, 1000).ToList();
        stage.Step();
        stage.Step();
        // Three slots need 3 * 100 + 2 * 10 = 320 of the 330 pixels. 1000 items then fill 333 rows
        // and start a 334th.
        Assert.Equal((3, 334), (grid.MaxColumnCount, grid.RowCount));
        // About four rows of 90 + 10 pixels fit into 400, so a few dozen slots at most are made
        // and reused, not 1000.
        Assert.InRange(made, 12, 24);
        // The offset is far beyond the end and must be limited to it, so that the last row
        // appears.
        grid.ScrollView.Offset = new(0, 100000);
        stage.Step();
        var last = grid.ScrollView.Content.Children.Single(row => ((Label)row.Children[0]).Text == "999");
        // Item 999 is alone in its row, and the two slots without an item are hidden.
        Assert.Equal([Display.Flex, Display.None, Display.None], last.Children.Select(slot => slot.Resolved.Display));
    }

    [Fact]
    public void Backgrounds_and_panels_of_the_older_kind_fit_a_narrow_screen()
    {
        Graphics.DrawWith(new NullDrawer { ScreenSize = new(1440, 1080) });
        stage.Assets.Add("UI/Common.css", "text", "");
        var background = Make<RUI.RBgFit>(0, 0, 1000, 500);
        var panel = Make<RUI.RUICanvasScaler>(600, 200, 680, 620);
        for (var i = 0; i < 3; i++)
            stage.Step();
        // The 2:1 background fills the height of 1080 and becomes 2160 wide. The extra 720 are
        // split between both sides, so it starts at -360. The panel is scaled by 0.75: 600 becomes
        // 450 and 680 becomes 510.
        Assert.Equal(new Rect(-360, 0, 2160, 1080), background.WorldBox);
        Assert.Equal(new Rect(450, 150, 510, 465), panel.WorldBox);

        static Element Make<T>(float left, float top, float width, float height) where T : Behaviour, new()
        {
            var made = new SceneObject("made").Add<RUI.RElement>();
            (made.Left, made.Top) = (left, top);
            var style = made.Element.Style;
            (style.Position, style.Left, style.Top, style.Width, style.Height) = (Position.Absolute, left, top, width, height);
            // The behaviour is added last, when the place and size it has to fit are already set.
            made.Object.Add<T>();
            return made.Element;
        }
    }
}
