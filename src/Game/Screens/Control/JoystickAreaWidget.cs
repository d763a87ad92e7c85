using Engine;
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;
using MoveState = Veyra.Gameplay.Modules.BigWorld.PlayerInputComp.MoveState;

namespace Veyra.Gameplay.Modules.UI;

/// The stick under the left thumb. Its middle is where the finger goes down. Near it he walks, farther out he runs, and at
/// the rim he sprints.
[StandIn("vehicles, which it steers as well")]
public sealed class JoystickAreaWidget : UIWidget
{
    /// Shares of the way to the rim.
    const float Walking = 0.4f, DeadZone = 0.01f;

    /// The rim lies beyond the edge of the picture, by this factor.
    const float Reach = 1.5f;

    Vector2 _originalJoystickPosition, _movementAmount;
    int _currentPointerId;
    float _joyStickValue;
    bool isSprinting;

    public override WidgetEnum Name => WidgetEnum.JoystickAreaWidget;

    public override Type ViewType => typeof(JoystickAreaWidgetView);

    public bool IsDragging { get; private set; }

    JoystickAreaWidgetView View => (JoystickAreaWidgetView)_baseView!;

    public void OnTouchDown(int pointerId, Vector2 pos)
    {
        if (!IsDragging)
            (IsDragging, _currentPointerId, _originalJoystickPosition) = (true, pointerId, pos);
    }

    public void OnTouchMove(int pointerId, Vector2 pos)
    {
        if (IsDragging && pointerId == _currentPointerId)
            Push(pos - _originalJoystickPosition);
    }

    public void OnTouchUp(int pointerId)
    {
        if (!IsDragging || pointerId != _currentPointerId)
            return;
        IsDragging = false;
        Push(Vector2.Zero);
    }

    /// Whoever isn't asked each frame any more must not run on.
    public void Release()
    {
        OnTouchUp(_currentPointerId);
        OnUpdate(0);
    }

    /// Also while the finger rests: what the player may do can change meanwhile.
    protected override void OnUpdate(float deltaTime)
    {
        if (PlayerManager.Controller.Alive() is not { } player)
            return;
        if (player.IsCanMove && InputManager.PlayerControls.PlayerMovement.Movement.IsEnabled)
            Move(player.InputComp, _movementAmount, _joyStickValue);
        else
            Move(player.InputComp, Vector2.Zero, 0);
    }

    void Push(Vector2 way)
    {
        var radius = View.joystickGroup.Box.Width / 2 * Reach;
        if (radius <= 0)
            return;
        _joyStickValue = way.Length() / radius;
        if (_joyStickValue > 1)
            way /= _joyStickValue;
        View.joyStickCircleGroup.Style.Translate = way;
        _movementAmount = _joyStickValue < DeadZone ? Vector2.Zero : way with { Y = -way.Y } / radius;
    }

    void Move(PlayerInputComp input, Vector2 direction, float deflection)
    {
        var events = InputManager.InputEvent;
        if (deflection < 1 && isSprinting)
            events.SendEvent(InputEventId.Sprint, SprintState.Canceled);
        else if (deflection >= 1 && input.CurMoveState != MoveState.Sprint)
            events.SendEvent(InputEventId.Sprint, SprintState.Start);
        isSprinting = deflection >= 1;
        // The event flips it.
        if (input.IsWalk != deflection is > 0 and < Walking)
            events.SendEvent(InputEventId.Walk);
        if (IsDragging || InputManager.MovementInput != direction)
            events.SendEvent(InputEventId.Movement, InputManager.MovementInput = direction);
    }
}
