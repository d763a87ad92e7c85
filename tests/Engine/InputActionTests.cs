/*
 * Feeds simulated keys, pads, a wheel and the mouse to input actions defined in JSON, and checks
 * which events they raise and which values they hold. A frame always runs in the same order:
 * events are fed, the clock is advanced and the loop stepped where time matters,
 * Devices.BeginFrame takes the events in, and the actions are updated. Step does this for the
 * shared map and returns the events as text; tests with a map of their own have local helpers for
 * it. Devices and Cursor are static, so pads, wheel and lock are put back at the end.
 */
using System.Numerics;
using Engine.Input;
using Engine;

namespace EngineTests;

public class InputActionTests
{
    /// <summary>
    /// The unknown binding of Jump must not disturb the one beside it. The S key serves both Move
    /// and Brake, and "shift" stands for either shift key.
    /// </summary>
    const string Map = """
        { "maps": [ { "name": "Foot", "actions": [
          { "name": "Jump", "type": "Button", "bindings": ["<Keyboard>/space", "<Unknown>/thing"] },
          { "name": "Sprint", "type": "Button", "bindings": [{ "path": "<Keyboard>/shift", "interaction": "Hold(duration=0.2)" }] },
          { "name": "Tap", "type": "Button", "interaction": "Tap", "bindings": ["<Keyboard>/x"] },
          { "name": "Late", "type": "Button", "interaction": "Press(behavior=1)", "bindings": ["<Keyboard>/y"] },
          { "name": "Seat", "type": "Button",
              "bindings": [{ "composite": "OneModifier", "modifier": "<Keyboard>/leftCtrl", "binding": "<Keyboard>/1" }] },
          { "name": "Move", "type": "PassThrough", "value": "Vector2", "initialStateCheck": true,
              "bindings": [{ "composite": "2DVector",
                  "up": "<Keyboard>/w", "down": "<Keyboard>/s", "left": "<Keyboard>/a", "right": "<Keyboard>/d" }] },
          { "name": "Brake", "type": "Value", "value": "Axis",
              "bindings": [{ "composite": "1DAxis(minValue=0)", "positive": "<Keyboard>/s", "processor": "Scale(factor=2)" }] },
          { "name": "Look", "type": "PassThrough", "value": "Delta", "bindings": ["<Mouse>/delta"] }
        ] } ] }
        """;

    readonly InputActions actions = new(Map);
    readonly ManualClock clock = new();
    readonly GameLoop loop;
    readonly List<string> calls = [];

    public InputActionTests()
    {
        // The loop reads its time from the manual clock, so holds and taps last exactly as long as
        // a test says.
        loop = new GameLoop(clock);
        // Keys that an earlier test left pressed would otherwise count as held here.
        Devices.ReleaseAll();
        Devices.BeginFrame();
        foreach (var action in actions["Foot"].Actions)
        {
            // A plus marks a start, a minus a cancellation, and a bare name that the action was
            // performed. Actions other than buttons add their value.
            action.Started += known => calls.Add($"+{known.Name}");
            action.Performed += known =>
                calls.Add(known.Type == InputActionType.Button ? known.Name : $"{known.Name} {known.Value.X:0.0},{known.Value.Y:0.0}");
            action.Canceled += known => calls.Add($"-{known.Name}");
        }
        // Enabled after the listeners are attached, so that no event is missed.
        actions["Foot"].IsEnabled = true;
    }

    /// <summary>Each step has seconds and keys that go down (+) or up (-), followed by the expected events.</summary>
    [Theory]
    [InlineData("0 +Space", "+Jump Jump", "0 -Space", "-Jump")]
    [InlineData("0 +Space -Space", "+Jump Jump", "0", "-Jump")]
    [InlineData("0 +LeftShift", "+Sprint", "0.1", "", "0.1", "Sprint", "0 -LeftShift", "-Sprint")]
    [InlineData("0 +RightShift", "+Sprint", "0.1 -RightShift", "-Sprint")]
    [InlineData("0 +X", "+Tap", "0.1 -X", "Tap -Tap")]
    [InlineData("0 +X", "+Tap", "0.3 -X", "-Tap")]
    [InlineData("0 +Y", "+Late", "1 -Y", "Late -Late")]
    [InlineData("0 +Digit1", "", "0 +LeftControl", "+Seat Seat", "0 -LeftControl", "-Seat")]
    [InlineData("0 +W +D", "+Move Move 0.7,0.7", "0 -D", "Move 0.0,1.0", "0 -W", "Move 0.0,0.0 -Move")]
    [InlineData("0 +S", "+Move Move 0.0,-1.0 +Brake Brake 2.0,0.0", "0", "", "0 -S", "Move 0.0,0.0 -Move -Brake")]
    public void Keys_trigger_their_actions(params string[] steps)
    {
        // Sprint needs 0.1 + 0.1 s to fill its hold of 0.2 s, while a tap of 0.3 s is too long and
        // is only cancelled. W and D together give a vector of length 1, hence 0.7 for each axis.
        // S is the positive side of Brake and is scaled to 2. A key pressed and released within
        // one frame still performs Jump, and the cancellation follows a frame later.
        for (var i = 0; i < steps.Length; i += 2)
            Assert.Equal(steps[i + 1], Step(steps[i]));
    }

    [Fact]
    public void A_consumed_key_press_triggers_no_action()
    {
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.Space));
        Devices.BeginFrame();
        // The press has to be taken between BeginFrame and Update. It then stays silent while the
        // key is held and when it is released, and the next press works again.
        Devices.Take(Key.Space);
        actions.Update();
        Assert.Equal("", Step("0"));
        Assert.Equal("", Step("0 -Space"));
        Assert.Equal("+Jump Jump", Step("0 +Space"));
    }

    /// <summary>The second pad answers a question with the button that otherwise gets into a car.</summary>
    [Fact]
    public void The_gamepad_used_last_acts_and_a_question_has_its_button_alone()
    {
        // The same button means GetIn, a short Yes or a long No. Bindings marked "alone" keep it
        // from the other map while the question is enabled.
        var controls = new InputActions("""
            { "maps": [ { "name": "Foot", "actions": [
              { "name": "GetIn", "type": "Button", "bindings": ["<Gamepad>/buttonNorth", "<Keyboard>/n"] },
              { "name": "Walk", "type": "PassThrough", "value": "Vector2", "bindings": ["<Gamepad>/leftStick"] }
            ] }, { "name": "Question", "actions": [
              { "name": "Yes", "type": "Button",
                  "bindings": [{ "path": "<Gamepad>/buttonNorth", "interaction": "Tap(duration=0.5)", "alone": true }] },
              { "name": "No", "type": "Button", "bindings": [{ "path": "<Keyboard>/n", "alone": true },
                  { "path": "<Gamepad>/buttonNorth", "interaction": "Hold(duration=0.5)", "alone": true }] }
            ] } ] }
            """);
        var done = new List<string>();
        // Walk is left out, as its changing values would mix with the button names.
        foreach (var action in controls.Maps.SelectMany(static map => map.Actions).Where(static action => action.Name != "Walk"))
            action.Performed += known => done.Add(known.Name);
        controls["Foot"].IsEnabled = true;
        // The answer disables its own map from within the update, which the update has to survive.
        controls["Question"]["No"].Performed += _ => controls["Question"].IsEnabled = false;
        foreach (var pad in new[] { 1, 2 })
            Devices.Feed(new InputEvent(InputKind.PadAdded) { Device = pad });
        // Only the second pad moves, so the value must come from it although the first was
        // connected earlier.
        Devices.Feed(new InputEvent(InputKind.PadAxis, (int)PadAxis.LeftX) { Device = 2, Amount = Vector2.UnitX });
        Pass(0);
        Assert.Equal(Vector2.UnitX, controls["Foot"]["Walk"].Value);

        // The question is still disabled, so this press is the first GetIn.
        Press(InputKind.PadButtonDown);
        Press(InputKind.PadButtonUp);
        controls["Question"].IsEnabled = true;
        Pass(0);
        Press(InputKind.PadButtonDown);
        // Released after 0.4 s, less than the 0.5 s of the tap, this gives Yes. The next press
        // lasts 0.6 s and becomes No while the button is still down.
        Pass(0.4);
        Press(InputKind.PadButtonUp);
        Press(InputKind.PadButtonDown);
        Pass(0.6);
        // The question has gone, but its button is still held.
        Pass(1);
        // The held button must not turn into a GetIn once the question is gone. It takes this
        // release and a new press, which explains the last entry of the list.
        Press(InputKind.PadButtonUp);
        Press(InputKind.PadButtonDown);
        foreach (var pad in new[] { 1, 2 })
            Devices.Feed(new InputEvent(InputKind.PadRemoved) { Device = pad });
        Pass(0);
        Assert.Equal(["GetIn", "Yes", "No", "GetIn"], done);

        done.Clear();
        controls["Question"].IsEnabled = true;
        Pass(0);
        // The first press of N answers No and closes the question; the second is free for GetIn.
        foreach (var kind in new[] { InputKind.KeyDown, InputKind.KeyUp, InputKind.KeyDown, InputKind.KeyUp })
        {
            Devices.Feed(new InputEvent(kind, (int)Key.N));
            Pass(0);
        }
        Assert.Equal(["No", "GetIn"], done);

        void Press(InputKind kind)
        {
            Devices.Feed(new InputEvent(kind, (int)PadButton.North) { Device = 2 });
            Pass(0);
        }

        void Pass(double seconds)
        {
            // The time has to pass before the update, so that a hold or tap is measured up to this
            // frame.
            clock.Advance(seconds);
            loop.Step();
            Devices.BeginFrame();
            controls.Update();
        }
    }

    /// <summary>The stick that chose something in a panel turns the view only after it was released.</summary>
    [Fact]
    public void A_stick_that_pointed_in_a_panel_is_ignored_until_it_rests()
    {
        var look = new InputActions("""
            { "maps": [ { "name": "Foot", "actions": [
              { "name": "Look", "type": "PassThrough", "value": "Delta", "initialStateCheck": true, "bindings": ["<Gamepad>/rightStick"] }
            ] } ] }
            """)["Foot"]["Look"];
        look.IsEnabled = true;
        Devices.Feed(new InputEvent(InputKind.PadAdded) { Device = 1 });
        var lockBefore = Cursor.Lock;
        Cursor.Lock = CursorLock.Locked;
        Assert.Equal(1, Push(1));
        Cursor.Lock = CursorLock.Free;
        // While the cursor is free, the stick still gives its value, as a panel needs it.
        Assert.Equal(1, Push(1));
        Cursor.Lock = CursorLock.Locked;
        // Easing the stick from 1 to 0.8 isn't a release. Only after the 0 does a push count
        // again.
        Assert.Equal([0, 0, 0, 1], new[] { Push(1), Push(0.8f), Push(0), Push(1) });
        Cursor.Lock = lockBefore;
        Devices.Feed(new InputEvent(InputKind.PadRemoved) { Device = 1 });
        Devices.BeginFrame();

        float Push(float way)
        {
            Devices.Feed(new InputEvent(InputKind.PadAxis, (int)PadAxis.RightX) { Device = 1, Amount = new Vector2(way, 0) });
            Devices.BeginFrame();
            look.Update();
            return look.Value.X;
        }
    }

    [Fact]
    public void A_missing_racing_wheel_presses_no_pedal()
    {
        var pedals = new InputActions("""
            { "maps": [ { "name": "Car", "actions": [
              { "name": "Brake", "type": "Value",
                  "bindings": [{ "composite": "1DAxis(minValue=0)", "negative": "<RacingWheel>/z", "processor": "Scale(factor=2)" }] },
              { "name": "Clutch", "type": "Value", "bindings": [{ "path": "<RacingWheel>/rz", "processor": "Normalize(min=-1,max=1)" }] },
              { "name": "Gear", "type": "Button", "bindings": ["<RacingWheel>/button13"] }
            ] } ] }
            """)["Car"];
        pedals.IsEnabled = true;
        // Without a wheel the clutch must read 0. Normalizing a resting axis of 0 from the range
        // -1 to 1 would give 0.5, a pedal pressed halfway.
        Assert.Equal((0, 0, false), Read());
        Feed(InputKind.RacingWheelAxis, 2, -0.25f);
        Feed(InputKind.RacingWheelAxis, 3, 0.5f);
        Feed(InputKind.RacingWheelButton, 12, 1);
        // The brake is the negative side of its axis, so -0.25 becomes 0.25 and is doubled to 0.5.
        // The clutch is (0.5 + 1) / 2 = 0.75. Button codes count from 0, so code 12 is button13.
        Assert.Equal((0.5f, 0.75f, true), Read());
        // The axes were left deflected, so the zeros that follow come from the removal alone.
        Feed(InputKind.RacingWheelRemoved, 0, 0);
        Assert.Equal((0, 0, false), Read());

        static void Feed(InputKind kind, int code, float value) =>
            Devices.Feed(new InputEvent(kind, code) { Amount = new Vector2(value, 0) });

        (float, float, bool) Read()
        {
            Devices.BeginFrame();
            foreach (var action in pedals.Actions)
                action.Update();
            return (pedals["Brake"].Value.X, pedals["Clutch"].Value.X, pedals["Gear"].IsPressed);
        }
    }

    [Fact]
    public void Mouse_movement_is_reported_once_a_frame_and_once_when_it_stops()
    {
        Devices.Feed(new InputEvent(InputKind.PointerMove) { Amount = new Vector2(2, 1) });
        Devices.Feed(new InputEvent(InputKind.PointerMove) { Amount = new Vector2(1, 1) });
        // The two moves add up to (3, 2), and Y changes its sign, as up is positive for an action.
        Assert.Equal("+Look Look 3.0,-2.0", Step("0"));
        Assert.Equal("Look 0.0,0.0 -Look", Step("0"));
        Assert.Equal("", Step("0"));
    }

    [Fact]
    public void An_action_that_is_enabled_while_its_key_is_held_waits_for_the_next_press()
    {
        actions["Foot"].IsEnabled = false;
        Step("0 +Space +W");
        actions["Foot"].IsEnabled = true;
        // Move has initialStateCheck and starts at once from the held W. Jump lacks it and ignores
        // the held Space.
        Assert.Equal("+Move Move 0.0,1.0", Step("0"));
        // Releasing Space must not cancel a jump that never started. A repeated Move with the same
        // value is tolerated.
        Assert.Equal("", Step("0 -Space").Replace("Move 0.0,1.0", ""));
        Assert.StartsWith("+Jump Jump", Step("0 +Space"));
        // Disabling raises its events outside of Step, which otherwise clears the list.
        calls.Clear();
        actions["Foot"].IsEnabled = false;
        // The cancellations come at once, without another frame, in the order of the map.
        Assert.Equal(["-Jump", "-Move"], calls);
        Assert.Equal(Vector2.Zero, actions["Foot"]["Move"].Value);
    }

    [Fact]
    public void Listeners_of_an_action_map_get_every_phase_once()
    {
        var told = new List<InputActionPhase>();
        var map = actions["Foot"];
        var owner = new object();
        // One listener for each action, in the order of map.Actions.
        Action<InputAction>[] listeners = [.. map.Actions.Select(action => (Action<InputAction>)(known => told.Add(known.Phase)))];
        map.AddCallbacks(owner, listeners);
        // Adding the same listeners for the same owner again must not double the calls.
        map.AddCallbacks(owner, listeners);
        Step("0 +Space -Space");
        Step("0");
        Assert.Equal([InputActionPhase.Started, InputActionPhase.Performed, InputActionPhase.Canceled], told);
        map.RemoveCallbacks(owner);
        Step("0 +Space");
        // The press after the removal adds nothing to the three phases told before.
        Assert.Equal(3, told.Count);
    }

    /// <summary>
    /// The first word is the seconds that pass, and each further word is a sign and the name of a
    /// key. The result holds the events of this one frame, or is empty if there were none.
    /// </summary>
    string Step(string text)
    {
        calls.Clear();
        var words = text.Split(' ');
        // All keys are fed before the frame begins, so they count as simultaneous.
        foreach (var word in words[1..])
            Devices.Feed(new InputEvent(word[0] == '+' ? InputKind.KeyDown : InputKind.KeyUp, (int)Enum.Parse<Key>(word[1..])));
        clock.Advance(double.Parse(words[0], System.Globalization.CultureInfo.InvariantCulture));
        loop.Step();
        Devices.BeginFrame();
        actions.Update();
        return string.Join(' ', calls);
    }
}
