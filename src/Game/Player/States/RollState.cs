/*
 * Runs a roll that its clip leads: OnEnter fixes the direction, turns the player to it and plays
 * the clip, whose end event goes on to MoveState. OnUpdate ignores input until
 * _enableRollInputTime has run out; after that crouching, moving or another roll can cut the clip
 * short. Meanwhile UpdateVelocity follows the clip's root motion, and UpdateRotation bends the
 * facing within limits measured from _initialDirection.
 */
using System.Numerics;
using Engine;
using Key = Veyra.Gameplay.Config.ConfigEnum.TransitionKey;

namespace Veyra.Gameplay.Modules.BigWorld.PlayerFsm;

/// Out of the way, head over heels. The clip carries him; he can bend its course a little.
[StandIn("weapons in hand")]
public sealed class RollState : PlayerStateBase
{
    /// How quickly the ground takes what he brings along, in metres a second for each second.
    const float Drag = 15;

    MoveStateConfig _config = new();
    float _enableRollInputTime;
    bool _enableInput;
    Vector3 _initialDirection;
    Vector3 _smoothTargetDirection;

    public override void OnEnter()
    {
        _config = StateConfigManager.Get<MoveStateConfig>("MoveState");
        Input.SetCanOpenPhone(false);
        (_enableInput, _enableRollInputTime) = (false, _config.enableRollInputTime);
        _initialDirection = Push > Still ? Move.ToWorld(Input.MovementXy) : Flat(Owner.Transform.Forward);
        _smoothTargetDirection = _initialDirection;
        Owner.Motor.SetRotation(Angles.Looking(_initialDirection, Vector3.UnitY), bypassInterpolation: false);
        if (Animation.Play(Key.IdleRoll) == null)
        {
            States.ChangeState<MoveState>();
            return;
        }
        // A second roll can begin while the clip still plays, so it is wound back to its start.
        Animation.SetNormalizedTime(Key.IdleRoll, 0);
        Animation.SetTransitionEndEvent(Key.IdleRoll, () =>
        {
            // If the clip ends after another state has taken over, that state must not be thrown
            // out.
            if (States.CurrentState == this)
                States.ChangeState<MoveState>();
        });
    }

    public override void OnUpdate(float deltaTime)
    {
        if (_enableRollInputTime > 0)
        {
            _enableRollInputTime -= deltaTime;
            return;
        }
        _enableInput = true;
        if (Input.IsCrouch)
            States.ChangeState<CrouchState>();
        else if (Push >= Still)
            States.ChangeState<MoveState>();
        else if (Input.IsRoll || Input.IsSprint)
        {
            // Restarts without the state machine, so CurrentState stays this state and the check
            // in the end event still holds.
            OnExit();
            OnEnter();
        }
    }

    public override void OnFixedUpdate() => TryChangeFallingState();

    public override void OnExit()
    {
        base.OnExit();
        _enableInput = false;
        Animation.SetTransitionEndEvent(Key.IdleRoll, null);
    }

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime)
    {
        // In the air he keeps the velocity he came with.
        if (Owner.Motor.GroundingStatus.IsStableOnGround)
            velocity = Approach(velocity, Animation.LayerPlayer.RootVelocity, Drag * deltaTime);
    }

    public override void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime)
    {
        if (Push <= Still)
            return;
        // Measured from the first direction, not the present one, so the bend can't add up: with a
        // limit of 30, an angle of 90 gives 30. A negative limit would make Math.Clamp throw.
        var bend = Math.Clamp(AngleBetween(_initialDirection, comp.ToWorld(Input.MovementXy)), -_config.rollMaxRotationAngle, _config.rollMaxRotationAngle);
        var target = Vector3.Transform(_initialDirection, Angles.ToRotation(new Vector3(0, bend, 0)));
        _smoothTargetDirection = Flat(Vector3.Lerp(_smoothTargetDirection, target, Math.Clamp(_config.rollRotationSmoothSpeed * deltaTime, 0, 1)));
        rotation = TurnTowards(rotation, _smoothTargetDirection, 0.8f);
    }
}
