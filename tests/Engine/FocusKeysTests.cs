using Engine.Input;
using Engine.Interface;
using Xunit;

namespace EngineTests;

/// Two rows of buttons, the last of them the main one, and a slider below.
public sealed class FocusKeysTests : IDisposable
{
    readonly InterfaceStage stage = new();
    readonly List<string> pressed = [];
    readonly Slider slider;

    public FocusKeysTests()
    {
        foreach (var (name, x, y) in new[] { ("a", 0, 0), ("b", 200, 0), ("c", 0, 100), ("d", 200, 100) })
        {
            var button = stage.Add(new Button { Name = name }, x, y, 100, 50);
            button.Clicked += () => pressed.Add(name);
            button.SetClass("primary", name == "d");
        }
        slider = stage.Add(new Slider { Name = "slider" }, 0, 200, 300, 40);
        stage.Step();
    }

    public void Dispose()
    {
        Focus.Set(null);
        Roots.Hide(stage.Root);
    }

    [Fact]
    public void Keys_reach_everything_that_can_be_clicked()
    {
        foreach (var (key, at) in new[]
        {
            (Key.Tab, "a"), (Key.Right, "b"), (Key.Right, "b"), (Key.Down, "d"), (Key.Left, "c"), (Key.Down, "slider"),
            (Key.Up, "c"), (Key.Tab, "d"), (Key.Tab, "slider"), (Key.Tab, "a"),
        })
        {
            stage.Press(key);
            Assert.Equal(at, Focus.Current?.Name);
        }
        stage.Press(Key.Enter);
        stage.Press(Key.LeftShift, Key.Tab);
        stage.Press(Key.Right);
        Assert.Equal(("a", 0.05f), (string.Join(' ', pressed), slider.Value));
    }

    [Fact]
    public void Enter_presses_the_main_button_of_what_lies_on_top()
    {
        stage.Press(Key.Enter);
        Assert.Equal("d", string.Join(' ', pressed));

        stage.Press(Key.Tab);
        stage.Add(new Element(), 0, 0, 1920, 1080);
        var answer = stage.Add(new Button { Name = "yes" }, 500, 500, 100, 50);
        answer.AddClass("primary");
        answer.Clicked += () => pressed.Add("yes");
        stage.Step();
        stage.Press(Key.Enter);
        Assert.Equal("d yes", string.Join(' ', pressed));
        stage.Press(Key.Tab);
        Assert.Equal(answer, Focus.Current);
    }

    [Fact]
    public void While_the_mouse_turns_the_view_they_are_the_games()
    {
        Cursor.Lock = CursorLock.Locked;
        stage.Press(Key.Tab);
        stage.Press(Key.Enter);
        Cursor.Lock = CursorLock.Free;
        Assert.Null(Focus.Current);
        Assert.Empty(pressed);
    }
}
