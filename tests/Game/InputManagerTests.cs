/*
 * Drives the global InputManager with invented device events and checks which actions are enabled
 * and which game events are sent. Events are fed to Devices, then Frame passes them on by running
 * one step of the loop. Modes decide which action maps are on, and an owner object given to
 * EnterMode lets ExitModes leave just that owner's modes. Because the manager, clock and loop are
 * shared by the tests, the constructor brings the input back to its default state before each one.
 */
using Engine.Input;

namespace GameTests;

public sealed class InputManagerTests
{
    /// <summary>
    /// The clock must stay above the loop: static fields are set in the order of the text, and
    /// Start uses the clock.
    /// </summary>
    static readonly ManualClock clock = new();
    static readonly GameLoop loop = Start();

    public InputManagerTests()
    {
        // Keys still held by the previous test are let go, and the frame makes the manager notice
        // before the modes are reset.
        Devices.ReleaseAll();
        Frame();
        InputManager.ExitMode<ReconnectMode>();
        InputManager.ResetToDefaultMode();
    }

    [Fact]
    public void Every_input_mode_uses_existing_actions()
    {
        // Modes are found by reflection, so a new one is covered without changing the test. The
        // loop has no assertion: only an exception from EnterMode can fail it. GetMethod finds the
        // method by its name alone and would throw if EnterMode got a public overload.
        var modes = typeof(InputMode).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(InputMode))).ToArray();
        Assert.NotEmpty(modes);
        foreach (var mode in modes)
            typeof(InputManager).GetMethod(nameof(InputManager.EnterMode))!.MakeGenericMethod(mode).Invoke(null, [null]);
    }

    [Fact]
    public void Leaving_an_input_mode_only_removes_its_own_settings()
    {
        InputManager.EnterMode<PhoneMode>();
        InputManager.EnterMode<Veyra.Base.Input.VehicleMode>();
        Assert.Equal("Phone Vehicle", On("Phone/Enter", "CameraInput/Camera Rotation", "PlayerAction/Reload", "Vehicle/Throttle"));
        // The vehicle was entered last but must keep its own limits when the phone goes. Reload
        // comes back, while Jump and Attack stay off. PlayerAction stands before Vehicle in the
        // result, which shows that it comes from Reload and not from Attack.
        InputManager.ExitMode<PhoneMode>();
        Assert.Equal("CameraInput PlayerAction Vehicle", On("Phone/Enter", "CameraInput/Camera Rotation", "PlayerAction/Reload",
            "Vehicle/Throttle", "PlayerMovement/Jump", "PlayerAction/Attack"));
        InputManager.ExitMode<DefaultMode>();
        Assert.Equal("Vehicle", On("Phone/Enter", "CameraInput/Camera Rotation", "Vehicle/Throttle", "UIOperation/OpenMap"));
    }

    [Fact]
    public void After_a_lost_connection_the_keys_belong_to_what_is_still_open()
    {
        // These objects serve only as owners. The map owns two modes, so one call of ExitModes
        // must remove both.
        object menu = new(), map = new(), question = new();
        InputManager.EnterMode<PopupMode>(menu);
        InputManager.EnterMode<MapMode>(map);
        InputManager.EnterMode<ReconnectMode>();
        InputManager.EnterMode<LittlePopMode>(question);
        InputManager.EnterMode<InventoryUiMode>(map);
        // The list isn't in the order of entering. InventoryUiMode came last but stands below
        // LittlePopMode, and ReconnectMode stays on top of modes entered after it.
        Assert.Equal(["DefaultMode", "PopupMode", "MapMode", "InventoryUiMode", "LittlePopMode", "ReconnectMode"],
            InputManager.CurrentModeNames);
        InputManager.ExitModes(map);
        Assert.Equal(["DefaultMode", "PopupMode", "LittlePopMode", "ReconnectMode"], InputManager.CurrentModeNames);
        // While ReconnectMode is on top, no action map may be on, even though other modes are open
        // below it.
        Assert.DoesNotContain(InputManager.PlayerControls.Maps, static map => map.IsEnabled);
        InputManager.ExitMode<ReconnectMode>();
        // With ReconnectMode gone, the question and the menu get their keys back. Jump stays off
        // because they are still open, and Map/Exit because its owner has left.
        Assert.Equal("LittlePop Popups", On("PlayerMovement/Jump", "LittlePop/Accept", "Popups/Enter", "Map/Exit"));
        InputManager.ExitModes(question);
        InputManager.ExitModes(menu);
    }

    [Fact]
    public void Two_owners_of_an_input_mode_leave_it_independently()
    {
        object list = new(), chat = new();
        InputManager.EnterMode<CommonUiMode>(list);
        InputManager.EnterMode<CommonUiMode>(chat);
        // The mode stays until its last owner leaves, so Jump is still off after the chat has
        // closed.
        InputManager.ExitModes(chat);
        Assert.Equal("", On("PlayerMovement/Jump"));
        InputManager.ExitModes(list);
        Assert.Equal("PlayerMovement", On("PlayerMovement/Jump"));
    }

    [Fact]
    public void A_question_during_a_teleport_returns_no_control()
    {
        object teleport = new(), question = new();
        InputManager.EnterMode<DisableAllMode>(teleport);
        InputManager.EnterMode<LittlePopMode>(question);
        // IsOff stays true although the question has enabled its own action. The two are separate:
        // the question can be answered, but the player can't move.
        Assert.Equal((true, "LittlePop"), (InputManager.IsOff, On("PlayerMovement/Jump", "LittlePop/Accept")));
        InputManager.ExitModes(teleport);
        Assert.False(InputManager.IsOff);
        InputManager.ExitModes(question);
    }

    [Fact]
    public void A_click_on_the_interface_is_no_attack()
    {
        // No test unsubscribes. Each handler writes to the list of its own test, so one that is
        // left over can't disturb the others.
        var told = new List<bool>();
        InputManager.InputEvent.Subscribe(InputEventId.Attack, (bool on) => told.Add(on));
        CursorManager.ShowCursor();
        Click();
        Assert.DoesNotContain(true, told);
        CursorManager.HideCursor();
        Click();
        Assert.Contains(true, told);

        static void Click()
        {
            // Press and release go into separate frames, so that the manager sees the button held
            // in between.
            foreach (var kind in new[] { InputKind.PointerDown, InputKind.PointerUp })
            {
                Devices.Feed(new InputEvent(kind, (int)MouseButton.Left));
                Frame();
            }
        }
    }

    /// <summary>The window loses the focus while Alt is held, and hears its release before or after that.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void After_changing_the_window_the_pointer_stays_with_the_open_screen(bool isReleasedFirst)
    {
        CursorManager.CreateInstance().Forget();
        CursorManager.ShowCursor();
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.LeftAlt));
        Frame();
        if (!isReleasedFirst)
            ManagerCenter.CreateInstance().ApplicationFocus(false);
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.LeftAlt));
        Frame();
        if (isReleasedFirst)
            ManagerCenter.CreateInstance().ApplicationFocus(false);
        ManagerCenter.CreateInstance().ApplicationFocus(true);
        Assert.True(CursorManager.CursorVisible);
        // One ShowCursor must need only one HideCursor. If Alt or the change of focus had left a
        // request for the cursor behind, it would still be visible here.
        CursorManager.HideCursor();
        Assert.False(CursorManager.CursorVisible);
    }

    [Fact]
    public void Keys_reach_the_game_as_events()
    {
        var told = new List<string>();
        var events = InputManager.InputEvent;
        events.Subscribe(InputEventId.Movement, (System.Numerics.Vector2 way) => told.Add($"move {way.X:0},{way.Y:0}"));
        events.Subscribe(InputEventId.Sprint, (SprintState state) => told.Add($"sprint {state}"));
        events.Subscribe(InputEventId.Roll, (SprintState state) => told.Add($"roll {state}"));
        events.Subscribe(InputEventId.Jump, () => told.Add("jump"));
        events.Subscribe(InputEventId.Attack, (bool on) => told.Add($"attack {on}"));

        // W, Space and Shift are never released in this test. Each result holds only the events
        // since the previous call, as Told empties the list.
        Assert.Equal("move 0,1", Press(Key.W, true));
        Assert.Equal("jump", Press(Key.Space, true));
        Assert.Equal("sprint Start", Press(Key.LeftShift, true));
        Assert.Equal("roll Performed", Press(Key.LeftControl, true));
        // Shift is still held, so sprinting starts again by itself when the roll ends.
        Assert.Equal("roll Canceled, sprint Start", Press(Key.LeftControl, false));
        // A panel opens while the player runs. He stops, and afterwards every key except the direction must be pressed again.
        InputManager.EnterMode<CommonUiMode>();
        // No frame has run since EnterMode, so entering the mode must itself send the events that
        // stop the player.
        Assert.Equal("move 0,0, sprint Canceled", Told());
        InputManager.ExitMode<CommonUiMode>();
        Frame();
        Assert.Equal("move 0,1", Told());

        string Press(Key key, bool down)
        {
            Devices.Feed(new InputEvent(down ? InputKind.KeyDown : InputKind.KeyUp, (int)key));
            Frame();
            return Told();
        }

        string Told()
        {
            var all = string.Join(", ", told);
            told.Clear();
            return all;
        }
    }

    [Fact]
    public void A_gamepad_moves_the_player_and_controls_panels()
    {
        var told = new List<string>();
        var events = InputManager.InputEvent;
        events.Subscribe(InputEventId.Movement, (System.Numerics.Vector2 way) => told.Add($"move {way.Y:0.0}"));
        events.Subscribe(InputEventId.Sprint, (SprintState state) => told.Add($"sprint {state}"));
        events.Subscribe(InputEventId.Roll, (SprintState state) => told.Add($"roll {state}"));
        events.Subscribe(InputEventId.GoDown, (bool on) => told.Add($"dive {on}"));
        events.Subscribe(InputEventId.Jump, () => told.Add("jump"));
        events.Subscribe(InputEventId.CommonUIOnEnter, () => told.Add("enter"));
        events.Subscribe(InputEventId.CommonUIOnEsc, () => told.Add("escape"));
        events.Subscribe(InputEventId.OpenMap, () => told.Add("map"));
        events.Subscribe(InputEventId.Interact_F, () => told.Add("get in"));
        events.Subscribe(InputEventId.LittlePopConfirmAccept, () => told.Add("yes"));
        Devices.Feed(new InputEvent(InputKind.PadAdded) { Device = 7 });
        CursorManager.ForceHideCursor();

        // The axis points down, so pushing the stick up gives -1 and must arrive as 1.0.
        Assert.Equal("move 1.0", Push(-1));
        Assert.Equal("sprint Start", Press(PadButton.LeftStickPress, InputKind.PadButtonDown));
        Assert.Equal("", Press(PadButton.LeftStickPress, InputKind.PadButtonUp));
        // 0.1 is close enough to the middle to count as zero. Sprinting went on after the stick
        // button was released and ends only now, when the player stops.
        Assert.Equal("move 0.0, move 0.0, sprint Canceled", Push(0.1f));
        Assert.Equal("jump", Click(PadButton.South));
        // One button feeds two events here, and the release must end both.
        Assert.Equal("roll Performed, dive True, dive False, roll Canceled", Click(PadButton.East));
        Assert.Equal("map", Click(PadButton.Select));
        Assert.Equal("get in", Click(PadButton.North));
        InputManager.EnterMode<LittlePopMode>();
        // The same button must answer the question without also sending "get in", and go back to
        // its old meaning once the question is closed.
        Assert.Equal("yes", Click(PadButton.North));
        InputManager.ExitMode<LittlePopMode>();
        Assert.Equal("get in", Click(PadButton.North));
        CursorManager.ShowCursor();
        InputManager.EnterMode<LittlePopMode>();
        // The panel is entered after the question, yet the question still gets the button. Only
        // when it is left do South and East reach the panel.
        InputManager.EnterMode<CommonUiMode>();
        Assert.Equal("yes", Click(PadButton.North));
        InputManager.ExitMode<LittlePopMode>();
        Assert.Equal("enter", Click(PadButton.South));
        Assert.Equal("escape", Click(PadButton.East));
        InputManager.ExitMode<CommonUiMode>();
        CursorManager.HideCursor();

        string Push(float y)
        {
            // An axis has a single value, which travels in the X part of Amount even for a
            // vertical axis.
            Devices.Feed(new InputEvent(InputKind.PadAxis, (int)PadAxis.LeftY) { Device = 7, Amount = new System.Numerics.Vector2(y, 0) });
            return Told();
        }

        string Press(PadButton button, InputKind kind)
        {
            Devices.Feed(new InputEvent(kind, (int)button) { Device = 7 });
            return Told();
        }

        // Empty parts are left out, so a button that does nothing on release gives "jump" and not
        // "jump, ".
        string Click(PadButton button) => string.Join(", ",
            new[] { Press(button, InputKind.PadButtonDown), Press(button, InputKind.PadButtonUp) }.Where(static part => part.Length > 0));

        string Told()
        {
            Frame();
            var all = string.Join(", ", told);
            told.Clear();
            return all;
        }
    }

    [Fact]
    public void Keys_and_gamepad_control_a_vehicle_in_the_same_way()
    {
        var told = new List<string>();
        InputManager.InputEvent.Subscribe(InputEventId.Horn, (bool on) => told.Add($"horn {on}"));
        InputManager.InputEvent.Subscribe(InputEventId.GetOffCar, () => told.Add("off"));
        EventManager.Subscribe(VehicleKeyEvents.PassengerSwitchToSeat, seat => told.Add($"seat {seat}"));
        // The left shoulder button is a control of the vehicle.
        InputManager.InputEvent.Subscribe(InputEventId.OpenPoseWheelPanel, () => told.Add("poses"));
        // Lock the cursor, because otherwise the gamepad would press buttons on the screen.
        Cursor.Lock = CursorLock.Locked;
        Devices.Feed(new InputEvent(InputKind.PadAdded) { Device = 7 });
        InputManager.EnterMode<Veyra.Base.Input.VehicleMode>();

        // The keys go down in the same frame. Digit3 gives seat 2, because the seat number is one
        // less than the digit.
        foreach (var key in new[] { Key.W, Key.A, Key.Space, Key.E, Key.F, Key.LeftControl, Key.Digit3 })
            Devices.Feed(new InputEvent(InputKind.KeyDown, (int)key));
        Frame();
        var inputs = InputManager.GetVehicleInputs();
        Assert.Equal((1, 0, -1, 1), (inputs.throttleInput, inputs.brakeInput, inputs.steerInput, inputs.handbrakeInput));
        // Sorting makes the result independent of the order in which events are sent within a
        // frame.
        Assert.Equal(["horn True", "off", "seat 2"], told.Order());
        // The keys must be up and their events forgotten before the gamepad's turn, or they would
        // mix with its values.
        Devices.ReleaseAll();
        Frame();
        told.Clear();

        foreach (var (axis, amount) in new[] { (PadAxis.RightTrigger, 0.6f), (PadAxis.LeftTrigger, 0.3f), (PadAxis.LeftX, 0.16f) })
            Devices.Feed(new InputEvent(InputKind.PadAxis, (int)axis) { Device = 7, Amount = new System.Numerics.Vector2(amount, 0) });
        foreach (var button in new[] { PadButton.South, PadButton.North, PadButton.LeftStickPress, PadButton.LeftShoulder })
            Devices.Feed(new InputEvent(InputKind.PadButtonDown, (int)button) { Device = 7 });
        Frame();
        inputs = InputManager.GetVehicleInputs();
        Assert.Equal((0.6f, 0.3f, 1), (inputs.throttleInput, inputs.brakeInput, inputs.handbrakeInput));
        // A stick that has hardly left its middle steers only a little.
        Assert.InRange(inputs.steerInput, 0.001f, 0.03f);
        // "poses" must be missing although the left shoulder button is down.
        Assert.Equal(["horn True", "off"], told.Order());
        // The mode and the gamepad would otherwise remain in the shared manager for the next test.
        InputManager.ExitMode<Veyra.Base.Input.VehicleMode>();
        Devices.Feed(new InputEvent(InputKind.PadRemoved) { Device = 7 });
    }

    /// <summary>
    /// Returns the map names of those given "map/action" pairs that are enabled, in the order given
    /// and with repeats, or "" if none is.
    /// </summary>
    static string On(params string[] actions) =>
        string.Join(' ', actions.Where(action => InputManager.PlayerControls[action.Split('/')[0]][action.Split('/')[1]].IsEnabled)
            .Select(action => action.Split('/')[0]));

    static void Frame()
    {
        Devices.BeginFrame();
        clock.Advance(0.02);
        loop.Step();
    }

    static GameLoop Start()
    {
        var made = new GameLoop(clock);
        // A static field's initializer can't await, so the task is left to run by itself.
        InputManager.CreateInstance().Forget();
        return made;
    }
}
