using Engine.Input;
using Veyra.Config;

namespace Veyra.Base.Input;

/// Most actions raise the event that stands beside them in PlayerControls.json; here are those that tell more than that they
/// were pressed. On phones the controls on the screen raise these.
public sealed partial class InputManager
{
    const float SprintPush = 0.5f;

    bool sprintsOn;

    void RaiseDesktopEvents()
    {
        var camera = playerControls.CameraInput;
        camera.CameraRotation.Performed += action =>
        {
            CameraInput = action.Value;
            IsCameraInput = action.Value.LengthSquared() >= Still;
            inputEvent.SendEvent(InputEventId.CameraInput, action.Value);
        };
        camera.SwitchCameraDistance.Performed += static _ => EventManager.SendEvent(VehicleKeyEvents.SwitchCameraDistance);

        // While the key is held, the mouse points at what the screen shows.
        playerControls.Cursor.ShowCursor.Performed += static _ => SwitchCursor(true);
        playerControls.Cursor.HideCursor.Performed += static _ => SwitchCursor(false);

        var foot = playerControls.PlayerMovement;
        foot.Movement.Performed += action => inputEvent.SendEvent(InputEventId.Movement, action.Value);
        // Also when a mode takes the action away while the key is held.
        foot.Movement.Canceled += _ =>
        {
            inputEvent.SendEvent(InputEventId.Movement, Vector2.Zero);
            if (sprintsOn)
                Sprint(SprintState.Canceled);
        };
        foot.Sprint.Started += _ => Sprint(SprintState.Start);
        foot.Sprint.Canceled += sprint =>
        {
            // Nobody holds a stick down while he pushes it: he sprints until it rests.
            if (sprint.IsEnabled && Devices.Pads is [var pad, ..] && pad.LeftStick.Length() > SprintPush)
                sprintsOn = true;
            else
                Sprint(SprintState.Canceled);
        };
        foot.Roll.Performed += _ =>
        {
            inputEvent.SendEvent(InputEventId.Roll, SprintState.Performed);
            // Nobody rolls in the water. Who had to press the right stick for it couldn't look around meanwhile.
            inputEvent.SendEvent(InputEventId.GoDown, true);
        };
        foot.Roll.Canceled += _ =>
        {
            inputEvent.SendEvent(InputEventId.GoDown, false);
            inputEvent.SendEvent(InputEventId.Roll, SprintState.Canceled);
            // Both write one state; who still holds the sprint key goes on sprinting.
            if (foot.Sprint.IsPressed || sprintsOn)
                inputEvent.SendEvent(InputEventId.Sprint, SprintState.Start);
        };

        var act = playerControls.PlayerAction;
        act.Scroll.Performed += action => inputEvent.SendEvent(InputEventId.Interact_Scroll, action.Value.X);
        WhileClicked(act.Aim, InputEventId.Aim);
        WhileClicked(act.Attack, InputEventId.Attack);
        WhileClicked(act.UseHoldItem, InputEventId.UseHoldItem);

        var wheel = playerControls.Vehicle;
        wheel.LowBeamLights.Performed += static _ => EventManager.SendEvent(VehicleKeyEvents.SwitchLowBeam);
        wheel.PassengerSwitchToSeat1.Performed += static _ => PassengerSwitchToSeat(0);
        wheel.PassengerSwitchToSeat2.Performed += static _ => PassengerSwitchToSeat(1);
        wheel.PassengerSwitchToSeat3.Performed += static _ => PassengerSwitchToSeat(2);
        wheel.PassengerSwitchToSeat4.Performed += static _ => PassengerSwitchToSeat(3);

        var game = playerControls.MiniGame;
        game.Interact.Started += _ => inputEvent.SendEvent(InputEventId.MiniGamePressDown);
        game.Interact.Canceled += _ => inputEvent.SendEvent(InputEventId.MiniGamePressUp);

        var photo = playerControls.Photography;
        var telescope = playerControls.Telescope;
        photo.Move.Changed += move => inputEvent.SendEvent(InputEventId.MoveLen, move.Value);
        photo.Rotate.Performed += OnRotateLen;
        telescope.Rotate.Performed += OnRotateLen;
        photo.Zoom.Performed += OnZoomLen;
        telescope.Zoom.Performed += OnZoomLen;
    }

    void ClickWithActions()
    {
        foreach (var map in playerControls.Maps)
            foreach (var action in map.Actions)
                action.Performed += PlaySoundAction;
    }

    /// The sound of a key, by its name.
    public static Action<string>? PlaySound { get; set; }

    static void PlaySoundAction(InputAction action)
    {
        if (ConfigBuilder.inputActionSound?.GetValueOrDefault(action.Map.Name)?.GetValueOrDefault(action.Name) is { } sound)
            PlaySound?.Invoke(sound.clickSound);
    }

    void Sprint(SprintState state)
    {
        sprintsOn = false;
        inputEvent.SendEvent(InputEventId.Sprint, state);
    }

    void OnRotateLen(InputAction rotate) => inputEvent.SendEvent(InputEventId.RotateLen, rotate.Value);

    void OnZoomLen(InputAction zoom) => inputEvent.SendEvent(InputEventId.ZoomLen, zoom.Value.X);

    static void SwitchCursor(bool isShown)
    {
        if (CursorManager.FromAlt == isShown)
            return;
        CursorManager.FromAlt = isShown;
        if (isShown)
            CursorManager.ShowCursor();
        else
            CursorManager.HideCursor();
    }

    /// A click that begins on a panel doesn't reach the world.
    void WhileClicked(InputAction action, string name)
    {
        action.Started += _ =>
        {
            if (CanMouseInput)
                inputEvent.SendEvent(name, true);
        };
        action.Canceled += _ => inputEvent.SendEvent(name, false);
    }
}
