using Engine.Input;
using Veyra.Config;

namespace Veyra.Base.Input;

/// <summary>
/// Raises input events. Most actions raise the event named in PlayerControls.json; this file handles those with additional data. On phones,
/// the controls on the screen raise these events.
/// </summary>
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

        // While the key is held, the mouse points at the panels.
        playerControls.Cursor.ShowCursor.Performed += static _ => CursorManager.FromAlt = true;
        playerControls.Cursor.HideCursor.Performed += static _ => CursorManager.FromAlt = false;

        var foot = playerControls.PlayerMovement;
        foot.Movement.Performed += action => inputEvent.SendEvent(InputEventId.Movement, action.Value);
        // This is also called when an input mode disables the action while the key is held.
        foot.Movement.Canceled += _ =>
        {
            inputEvent.SendEvent(InputEventId.Movement, Vector2.Zero);
            if (sprintsOn)
                Sprint(SprintState.Canceled);
        };
        foot.Sprint.Started += _ => Sprint(SprintState.Start);
        foot.Sprint.Canceled += sprint =>
        {
            // Holding the stick pressed while moving it is awkward, so the player sprints until it returns to the centre.
            if (sprint.IsEnabled && Devices.Pads is [var pad, ..] && pad.LeftStick.Length() > SprintPush)
                sprintsOn = true;
            else
                Sprint(SprintState.Canceled);
        };
        foot.Roll.Performed += _ =>
        {
            inputEvent.SendEvent(InputEventId.Roll, SprintState.Performed);
            // There is no rolling in water, so the same button dives. This leaves the right stick free for the camera.
            inputEvent.SendEvent(InputEventId.GoDown, true);
        };
        foot.Roll.Canceled += _ =>
        {
            inputEvent.SendEvent(InputEventId.GoDown, false);
            inputEvent.SendEvent(InputEventId.Roll, SprintState.Canceled);
            // Rolling and sprinting share one state. If the sprint key is still held, sprinting must be started again.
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
        wheel.NextSeat.Performed += static _ => EventManager.SendEvent(VehicleKeyEvents.SwitchToNextSeat);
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

    /// <summary>Plays the sound with this name.</summary>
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

    /// <summary>Raises an event when the mouse button is pressed and released. Clicks on panels don't reach the world.</summary>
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
