/*
 * Ties the actions of playerControls to named events. RaiseDesktopEvents wires camera, movement,
 * actions, vehicles and lenses, RaiseQteEvents the QTE keys, and ClickWithActions adds sounds.
 * Three helpers do the repeated work: OnPress sends an event without a value, while WhileClicked
 * and WhileHeld send true at the start and false at the end. Events go to _inputEvent, except the
 * camera distance, which goes to EventManager, and the cursor keys, which go to CursorManager.
 * Each call adds its handlers anew, so a second call on the same controls would send everything
 * twice.
 */
using Engine;
using Engine.Input;
using Veyra.Framework.Core;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Manager;

namespace Veyra.Framework.Manager;

/// How keys and buttons become the game's input events. On phones the controls on the screen raise them.
public sealed partial class InputManager
{
    void RaiseDesktopEvents()
    {
        var camera = playerControls.CameraInput;
        camera.CameraRotation.Performed += action =>
        {
            // Stored before the event goes out, so that listeners who read the state find the new
            // value.
            CameraInput = action.Value;
            // Still is compared with a squared length, so it must be a squared value itself.
            // Smaller movements don't count as camera input, but are sent all the same.
            IsCameraInput = action.Value.LengthSquared() >= Still;
            _inputEvent.SendEvent(InputEventId.CameraInput, action.Value);
        };
        // The type is named because a bare null doesn't tell the compiler which one to use; the
        // event carries one argument.
        camera.SwitchCameraDistance.Performed += static _ => EventManager.SendEvent<object?>(EventId.SwitchCameraDistance, null);

        // While the key is held, the mouse points at what the screen shows.
        playerControls.Cursor.ShowCursor.Performed += static _ => SwitchCursor(true);
        playerControls.Cursor.HideCursor.Performed += static _ => SwitchCursor(false);

        var foot = playerControls.PlayerMovement;
        foot.Movement.Performed += action => _inputEvent.SendEvent(InputEventId.Movement, action.Value);
        // Also when a mode takes the action away while the key is held.
        foot.Movement.Canceled += _ => _inputEvent.SendEvent(InputEventId.Movement, System.Numerics.Vector2.Zero);
        foot.Sprint.Started += _ => _inputEvent.SendEvent(InputEventId.Sprint, SprintState.Start);
        foot.Sprint.Canceled += _ => _inputEvent.SendEvent(InputEventId.Sprint, SprintState.Canceled);
        foot.Roll.Performed += _ => _inputEvent.SendEvent(InputEventId.Roll, SprintState.Peformed);
        foot.Roll.Canceled += _ =>
        {
            // The cancel must go first, since the last write stands. With sprint held, a roll
            // sends Peformed, Canceled and then Start for the sprint.
            _inputEvent.SendEvent(InputEventId.Roll, SprintState.Canceled);
            // Both write one state; who still holds the sprint key goes on sprinting.
            if (foot.Sprint.IsPressed)
                _inputEvent.SendEvent(InputEventId.Sprint, SprintState.Start);
        };
        // Jump and Crouch are wired again further down: one press of Crouch sends both
        // SwitchCrouch and GoDown. Whether he walks or swims is not checked here, so that is left
        // to the listeners.
        OnPress(foot.Jump, InputEventId.Jump);
        OnPress(foot.Walk, InputEventId.Walk);
        OnPress(foot.Crouch, InputEventId.SwitchCrouch);

        OnPress(playerControls.Setting.Back, InputEventId.SettingOnKeyBack);
        OnPress(playerControls.LittlePop.Accept, InputEventId.LittlePopConfirmAccept);

        var act = playerControls.PlayerAction;
        OnPress(act.GetOnCar, InputEventId.GetOnCar);
        OnPress(act.GetOnCarRide, InputEventId.GetOnCarRide);
        OnPress(act.Interact, InputEventId.InteractPerformed);
        OnPress(act.Interact_F, InputEventId.Interact_F);
        OnPress(act.Interact_G, InputEventId.Interact_G);
        OnPress(act.Interact_H, InputEventId.Interact_H);
        OnPress(act.Interact_N, InputEventId.Interact_N);
        act.Scroll.Performed += action => _inputEvent.SendEvent(InputEventId.Interact_Scroll, action.Value.X);
        OnPress(playerControls.UIOperation.OpenWeaponWheel, InputEventId.OpenWeaponWheel);
        OnPress(playerControls.UIOperation.OpenMap, InputEventId.OpenMap);
        OnPress(playerControls.CommomUIOperation.M, InputEventId.CommonUIOnM);
        OnPress(playerControls.Vehicle.GetOff, InputEventId.GetOffCar);
        // Aim, Attack and UseHoldItem can't begin while CanMouseInput is off, as it is once
        // CursorManager has shown the cursor. Reload, which is only held, begins regardless.
        WhileClicked(act.Aim, InputEventId.Aim);
        WhileClicked(act.Attack, InputEventId.Attack);
        WhileHeld(act.Reload, InputEventId.Reload);
        WhileClicked(act.UseHoldItem, InputEventId.UseHoldItem);
        WhileHeld(playerControls.HoldUi.DestroyHoldItem, InputEventId.DestroyHoldItem);
        // In the water the same keys carry him up and down.
        WhileHeld(foot.Jump, InputEventId.GoUp);
        WhileHeld(foot.Crouch, InputEventId.GoDown);
        WhileHeld(foot.Sprint, InputEventId.SwimmingSprint);

        OnPress(playerControls.Vehicle.SwitchCameraMode, InputEventId.SwitchVehicleCameraMode);
        var (photo, telescope) = (playerControls.Photography, playerControls.Telescope);
        photo.Move.Changed += move => _inputEvent.SendEvent(InputEventId.MoveLen, move.Value);
        OnPress(photo.RotateSwitch, InputEventId.RotateLenSwitchTriggered);
        // Camera and telescope share their handlers, so the event alone doesn't tell which of them
        // turned or zoomed.
        photo.Rotate.Performed += OnRotateLen;
        telescope.Rotate.Performed += OnRotateLen;
        photo.Zoom.Performed += OnZoomLen;
        telescope.Zoom.Performed += OnZoomLen;
    }

    void RaiseQteEvents()
    {
        var qte = playerControls.QTE;
        OnPress(qte.Click, InputEventId.QteClick);
        OnPress(qte.Down, InputEventId.QteDown);
        OnPress(qte.Up, InputEventId.QteUp);
        OnPress(qte.Esc, InputEventId.QteEsc);
    }

    void ClickWithActions()
    {
        foreach (var map in playerControls.Maps)
            foreach (var action in map.Actions)
                action.Performed += PlaySoundAction;
    }

    static void PlaySoundAction(InputAction action)
    {
        // Looked up at each press, by map and then by action, so the table may also be loaded
        // after the wiring. If the table, the map or the entry is missing, the press stays silent.
        if (ConfigBuilder.inputActionSound?.GetValueOrDefault(action.Map.Name)?.GetValueOrDefault(action.Name) is { } sound)
            AudioManager.Play2DAudio(sound.clickSound);
    }

    void OnRotateLen(InputAction rotate) => _inputEvent.SendEvent(InputEventId.RotateLen, rotate.Value);

    void OnZoomLen(InputAction zoom) => _inputEvent.SendEvent(InputEventId.ZoomLen, zoom.Value.X);

    static void SwitchCursor(bool isShown)
    {
        // CursorManager counts how often the cursor is wanted, so this key may add only one and
        // take back only its own. Without the check, two shows and one hide would leave a count of
        // 1 and the cursor visible. CursorManager clears the flag when the window gets the focus
        // back, and a release after that is ignored.
        if (CursorManager.FromAlt == isShown)
            return;
        CursorManager.FromAlt = isShown;
        if (isShown)
            CursorManager.ShowCursor();
        else
            CursorManager.HideCursor();
    }

    void OnPress(InputAction action, string name) => action.Performed += _ => _inputEvent.SendEvent(name);

    /// A click that begins on a panel doesn't reach the world.
    void WhileClicked(InputAction action, string name)
    {
        action.Started += _ =>
        {
            if (CanMouseInput)
                _inputEvent.SendEvent(name, true);
        };
        // Not checked, because a press that began in the world must end even if a panel has opened
        // meanwhile. Listeners can therefore get false without a true before it.
        action.Canceled += _ => _inputEvent.SendEvent(name, false);
    }

    /// <summary>
    /// Unlike WhileClicked, it also begins while the cursor is shown.
    /// </summary>
    void WhileHeld(InputAction action, string name)
    {
        action.Started += _ => _inputEvent.SendEvent(name, true);
        action.Canceled += _ => _inputEvent.SendEvent(name, false);
    }
}
