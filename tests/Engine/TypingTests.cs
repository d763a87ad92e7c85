/*
 * Feeds keys and text to a focused text field and checks its value, its change events and whether
 * the same keys also trigger input actions. The constructor lays out the field first and then
 * clicks inside it, because the click has to hit its box to give it the focus. The last two tests
 * feed Devices themselves and call the stage's Step before Update of the actions, so the field
 * deals with a key first.
 */
using Engine.Input;
using Engine.Interface;
using Xunit;

namespace EngineTests;

public class TypingTests
{
    readonly InterfaceStage stage = new();
    readonly TextField field = new();
    readonly List<string> changes = [];

    public TypingTests()
    {
        stage.Add(field, 0, 0, 300, 40);
        field.On<ValueChangedEvent<string>>(e => changes.Add($"{e.Old}>{e.New}"));
        stage.Step();
        stage.Click(10, 10);
    }

    [Fact]
    public void Chinese_input_arrives_after_its_composition()
    {
        stage.Type("ab");
        // Unfinished input is shown in the field but isn't part of its value and raises no event.
        // The final text then replaces it.
        stage.Type("ni hao", InputKind.Composition);
        Assert.Equal(("ab", "abni hao"), (field.Value, field.Input.Text));
        stage.Type("你好");
        Assert.Equal(("ab你好", "ab你好"), (field.Value, field.Input.Text));
        Assert.Equal([">ab", "ab>ab你好"], changes);

        stage.Press(Key.Backspace);
        stage.Press(Key.Home);
        stage.Press(Key.Delete);
        Assert.Equal("b你", field.Value);
    }

    [Fact]
    public void Characters_of_several_code_units_stay_whole()
    {
        // The astronaut is one visible character made of five UTF-16 units. Backspace must remove
        // them together.
        stage.Type("a👩‍🚀b");
        stage.Press(Key.Left);
        stage.Press(Key.Backspace);
        Assert.Equal("ab", field.Value);
        stage.Press(Key.LeftControl, Key.A);
        stage.Type("c");
        Assert.Equal("c", field.Value);
    }

    [Fact]
    public void A_value_set_by_code_is_reported_after_the_call_unless_unwanted()
    {
        field.Value = "new";
        Assert.Empty(changes);
        // The event for "new" is still waiting here, and this call must neither drop it nor change
        // it.
        field.SetWithoutNotify("other");
        stage.Step();
        Assert.Equal([">new"], changes);
    }

    [Fact]
    public void A_click_elsewhere_ends_typing()
    {
        Assert.True(field.IsFocused);
        stage.Click(800, 800);
        Assert.False(field.IsFocused);
        stage.Type("lost");
        Assert.Equal("", field.Value);
    }

    [Fact]
    public void The_key_that_submits_a_text_triggers_nothing_else()
    {
        var actions = new InputActions(
            """{ "maps": [{ "name": "Foot", "actions": [{ "name": "Chat", "type": "Button", "bindings": ["<Keyboard>/enter"] }] }] }""");
        // Enables the action and gives up the focus while Enter is still down, so the Update that
        // follows could take the same key press for a new one.
        field.Submitted += () =>
        {
            actions["Foot"].IsEnabled = true;
            field.Blur();
        };
        actions["Foot"]["Chat"].Performed += static _ => Assert.Fail("The chat must not open.");
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.Enter));
        stage.Step();
        actions.Update();
        // Also proves that the handler ran, without which the check above would mean nothing.
        Assert.False(field.IsFocused);
    }

    [Fact]
    public void Keys_typed_into_a_field_trigger_no_actions()
    {
        var actions = new InputActions(
            """{ "maps": [{ "name": "Foot", "actions": [{ "name": "Jump", "type": "Button", "bindings": ["<Keyboard>/space"] }] }] }""");
        var jumps = 0;
        actions["Foot"].IsEnabled = true;
        actions["Foot"]["Jump"].Performed += _ => jumps++;
        Press();
        Assert.Equal(0, jumps);
        field.Blur();
        Press();
        Assert.Equal(1, jumps);

        void Press()
        {
            // The key is released as well, so the second call counts as a new press.
            foreach (var kind in new[] { InputKind.KeyDown, InputKind.KeyUp })
            {
                Devices.Feed(new InputEvent(kind, (int)Key.Space));
                stage.Step();
                actions.Update();
            }
        }
    }
}
