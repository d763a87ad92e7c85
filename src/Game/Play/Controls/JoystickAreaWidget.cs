using Engine.Interface;
using MoveState = Veyra.World.Player.PlayerInputComp.MoveState;

namespace Veyra.Play.Controls;

/// <summary>
/// The joystick of touch screens, centred where the finger goes down. On foot the player walks near the centre, runs farther out and
/// sprints at the rim. In a vehicle the joystick steers, accelerates and brakes.
/// </summary>
public sealed class JoystickAreaWidget : UIWidget<JoystickAreaWidgetView>
{
    /// <summary>Deflection below which the joystick counts as centred, as a fraction of its radius.</summary>
    const float DeadZone = 0.01f;

    /// <summary>Radius at which the joystick is fully deflected, as a multiple of the radius of its picture.</summary>
    const float Reach = 1.5f;

    Vector2 originalJoystickPosition, movementAmount;
    int currentPointerId;
    float joyStickValue;
    bool isSprinting;

    JoystickPurpose purpose;

    public bool IsDragging { get; private set; }

    public void SetPurpose(JoystickPurpose purpose) => this.purpose = purpose;

    public void OnTouchDown(int pointerId, Vector2 pos)
    {
        if (!IsDragging)
        {
            IsDragging = true;
            currentPointerId = pointerId;
            originalJoystickPosition = pos;
        }
    }

    public void OnTouchMove(int pointerId, Vector2 pos)
    {
        if (IsDragging && pointerId == currentPointerId)
            Push(pos - originalJoystickPosition);
    }

    public void OnTouchUp(int pointerId)
    {
        if (!IsDragging || pointerId != currentPointerId)
            return;
        IsDragging = false;
        Push(Vector2.Zero);
    }

    /// <summary>Centres the joystick. Called when the panel is hidden: without updates the player would keep running.</summary>
    public void Release()
    {
        OnTouchUp(currentPointerId);
        OnUpdate(0);
    }

    /// <summary>Sends the movement in every frame, even if the finger rests: whether the player may move can change meanwhile.</summary>
    protected override void OnUpdate(float deltaTime)
    {
        if (purpose == JoystickPurpose.Vehicle)
            return;
        if (PlayerManager.Controller.Alive() is not { } player)
            return;
        if (player.IsCanMove && InputManager.PlayerControls.PlayerMovement.Movement.IsEnabled)
            Move(player.InputComp, movementAmount, joyStickValue);
        else
            Move(player.InputComp, Vector2.Zero, 0);
    }

    protected override void OnClear()
    {
        if (purpose == JoystickPurpose.Vehicle)
            Drive(Vector2.Zero);
    }

    void Push(Vector2 way)
    {
        var radius = View.joystickGroup.Box.Width / 2 * Reach;
        if (radius <= 0)
            return;
        joyStickValue = way.Length() / radius;
        if (joyStickValue > 1)
            way /= joyStickValue;
        View.joyStickCircleGroup.Style.Translate = way;
        movementAmount = joyStickValue < DeadZone ? Vector2.Zero : way with { Y = -way.Y } / radius;
        if (purpose == JoystickPurpose.Vehicle)
            Drive(movementAmount);
    }

    static void Drive(Vector2 direction)
    {
        // In an aircraft, pushing forward lowers the nose and pushing sideways rolls; the rudder gets half of the sideways deflection. The
        // throttle has buttons of its own.
        if (DrivenVehicle.Find() is { Kind.Flies: true })
        {
            InputManager.SetUIVehiclePitch(direction.Y);
            InputManager.SetUIVehicleRoll(direction.X);
            InputManager.SetUIVehicleSteerInput(direction.X / 2);
            return;
        }
        InputManager.SetUIVehicleSteerInput(direction.X);
        InputManager.SetUIVehicleThrottle(MathF.Max(direction.Y, 0));
        InputManager.SetUIVehicleBrake(MathF.Max(-direction.Y, 0));
    }

    void Move(PlayerInputComp input, Vector2 direction, float deflection)
    {
        var events = InputManager.InputEvent;
        if (deflection < 1 && isSprinting)
            events.SendEvent(InputEventId.Sprint, SprintState.Canceled);
        else if (deflection >= 1 && input.CurMoveState != MoveState.Sprint)
            events.SendEvent(InputEventId.Sprint, SprintState.Start);
        isSprinting = deflection >= 1;
        if (IsDragging || InputManager.MovementInput != direction)
            events.SendEvent(InputEventId.Movement, InputManager.MovementInput = direction);
    }
}
