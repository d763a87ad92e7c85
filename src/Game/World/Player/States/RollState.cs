/*
 * Runs a roll that is moved by the animation's root velocity and steered within a limited angle.
 * OnEnter fixes the direction, and until enableRollInputTime runs out, OnUpdate ignores input.
 * After that, crouching, fighting or moving cuts the roll short, and another roll can begin.
 * Otherwise the animation's end event returns to MoveState.
 */
using System.Numerics;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Player;

/// <summary>The player dodges with a roll. Its direction can be changed a little.</summary>
public sealed class RollState : PlayerStateBase
{
    /// <summary>Deceleration of the earlier movement in metres per second squared.</summary>
    const float Drag = 15;

    MoveStateConfig config = new();
    float enableRollInputTime;
    Vector3 initialDirection;
    Vector3 smoothTargetDirection;

    /// <summary>True while the player can neither aim nor shoot.</summary>
    public bool IsTumbling => enableRollInputTime > 0;

    public override void OnEnter()
    {
        config = StateConfigManager.Get<MoveStateConfig>("MoveState");
        Input.SetCanOpenPhone(false);
        enableRollInputTime = config.enableRollInputTime;
        // Without enough input the roll goes where the player faces.
        initialDirection = Push > Still ? Move.ToWorld(Input.MovementXy) : Flat(Owner.Transform.Forward);
        smoothTargetDirection = initialDirection;
        Owner.Motor.SetRotation(Angles.Looking(initialDirection, Vector3.UnitY), bypassInterpolation: false);
        if (Animation.Play(Key.IdleRoll) == null)
        {
            States.ChangeState<MoveState>();
            return;
        }
        Animation.SetNormalizedTime(Key.IdleRoll, 0);
        Animation.SetTransitionEndEvent(Key.IdleRoll, () =>
        {
            if (States.CurrentState == this)
                States.ChangeState<MoveState>();
        });
    }

    public override void OnUpdate(float deltaTime)
    {
        // The step that uses up the time still returns: 0.01 s left and a step of 0.02 s give
        // -0.01, and input counts from the next update.
        if (enableRollInputTime > 0)
        {
            enableRollInputTime -= deltaTime;
            return;
        }
        if (Input.IsCrouch)
            States.ChangeState<CrouchState>();
        else if (Owner.GunFightComp.IsFighting)
            States.ChangeState<GunFightState>();
        else if (Push >= Still)
            States.ChangeState<MoveState>();
        else if (Input.IsRoll || Input.IsSprint)
        {
            // Restarts within the same state, so the end event is removed and set anew. Push is
            // below Still here, so OnEnter takes the facing direction.
            OnExit();
            OnEnter();
        }
    }

    public override void OnFixedUpdate() => TryChangeFallingState();

    public override void OnExit()
    {
        base.OnExit();
        Animation.SetTransitionEndEvent(Key.IdleRoll, null);
    }

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime)
    {
        if (Owner.Motor.GroundingStatus.IsStableOnGround)
            velocity = Approach(velocity, Animation.LayerPlayer.RootVelocity, Drag * deltaTime);
    }

    public override void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime)
    {
        if (Push <= Still)
            return;
        // Measured from the initial direction, so steering can't add up: with a limit of 30, input
        // at 90 gives 30 however long it is held.
        var bend = Math.Clamp(AngleBetween(initialDirection, comp.ToWorld(Input.MovementXy)), -config.rollMaxRotationAngle,
            config.rollMaxRotationAngle);
        var target = Vector3.Transform(initialDirection, Angles.ToRotation(new Vector3(0, bend, 0)));
        // The clamp to 1 keeps a long step from overshooting the target.
        smoothTargetDirection =
            Flat(Vector3.Lerp(smoothTargetDirection, target, Math.Clamp(config.rollRotationSmoothSpeed * deltaTime, 0, 1)));
        rotation = TurnTowards(rotation, smoothTargetDirection, 0.8f);
    }
}
