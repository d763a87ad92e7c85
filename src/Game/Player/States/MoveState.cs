/*
 * Moves the player on foot, with the speed taken from the animation rather than from the input.
 * Each update turns the push of the stick into a blend value, runs the sub-states and then looks
 * for crouching, rolling and water. In the physics steps the root motion of the playing animation
 * gives the speed, and the input gives the direction. Coming from a jump or a fall, he gets an
 * additive landing animation on a layer that the leaning in curves also uses; _playingLandAnim
 * says which of them holds it.
 */
using System.Numerics;
using Engine;
using Veyra.Framework.Core;
using Veyra.Gameplay.Config;
using Key = Veyra.Gameplay.Config.ConfigEnum.TransitionKey;

namespace Veyra.Gameplay.Modules.BigWorld.PlayerFsm;

/// On foot and on the ground: standing, walking, running, sprinting.
[StandIn("weapons in hand, vehicles, shoves")]
public sealed partial class MoveState : PlayerStateBase
{
    /// What his soles hold, in metres a second for each second.
    const float Grip = 80;

    MoveStateConfig _moveStateConfig = new();

    /// The blend between standing (0), walking (0.3), running (0.7) and sprinting (1).
    float _velocity;

    Vector3 _targetDirection;
    /// <summary>
    /// The speed UpdateVelocity last set. IsBlocked compares it with what the motor really reached:
    /// at 4 wanted, less than 1.4 across the ground counts as blocked.
    /// </summary>
    float wantedSpeed;
    bool _playingLandAnim;
    bool _isPressedSprint;

    public override int GetSubStateId() => _subFsm.IsStarted ? (int)_subFsm.CurrentState : 0;

    public override void OnInit() => ConfigureSubStates();

    public override void OnEnter()
    {
        // Fetched at each entry, so settings that finish loading later hold from the next entry
        // on.
        _moveStateConfig = StateConfigManager.Get<MoveStateConfig>("MoveState");
        _playingLandAnim = false;
        Animation.SetBodyIKWeight(1);
        States.SetCanOccupyHandsState(true);
        Owner.EventComp.Subscribe(EntityEventId.PlayerJumpInput, OnJumpInput);
        Start();
        // After a fall the cast gives null, the comparison is false, and the ordinary landing
        // plays.
        if (States.LastState is ActionJumpState or FallingState)
            Land((States.LastState as ActionJumpState)?.CurrentJumpType == ActionJumpState.JumpType.StandJump);
        Move.SetVelocity(default);
    }

    public override void OnUpdate(float deltaTime)
    {
        if (Input.CanInput)
        {
            // A push beyond the walking band still gives 0.3 when something blocks him. Without
            // input allowed, blend and direction keep their last values.
            var target = Push <= Still ? 0 : Push <= WalkBand || IsBlocked ? 0.3f : Push <= RunBand ? 0.7f : 1;
            _velocity = AnimationComp.Ease(_velocity, target, 0.2f, deltaTime);
            _targetDirection = Move.ToWorld(Input.MovementXy);
        }
        _subFsm.Update(deltaTime);
        UpdateInputs();
        if (IsInWater)
            States.ChangeState<SwimmingState>();
    }

    public override void OnFixedUpdate() => TryChangeFallingState();

    public override void OnExit()
    {
        base.OnExit();
        Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);
        Owner.EventComp.Unsubscribe(EntityEventId.PlayerJumpInput, OnJumpInput);
        _velocity = 0;
    }

    public override void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime)
    {
        if (Push > Still)
            rotation = TurnTowards(rotation, comp.ToWorld(Input.MovementXy), _moveStateConfig.rotationInterpolationSpeed);
    }

    /// As fast as the legs go. Who turns back has to brake first.
    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime)
    {
        if (!Owner.Motor.GroundingStatus.IsStableOnGround)
            return;
        // Without a push he keeps the way he faces, so the root motion of a stopping animation
        // still carries him forward.
        var direction = Push >= Still ? comp.ToWorld(Input.MovementXy) : Flat(Vector3.Transform(Vector3.UnitZ, Owner.Motor.TransientRotation));
        // Grip limits the change for each step: in 0.02 seconds 1.6 metres a second. Turning from
        // 4 forward to 4 backward is a change of 8, and so takes five steps.
        velocity = Approach(velocity, direction * (Animation.LayerPlayer.RootVelocity.Length() * Owner.moveSpeed), Grip * deltaTime);
        wantedSpeed = velocity.Length();
    }

    /// Against a wall nobody runs on the spot.
    bool IsBlocked => wantedSpeed > 1 && new Vector2(Owner.Motor.Velocity.X, Owner.Motor.Velocity.Z).Length() < 0.35f * wantedSpeed;

    void UpdateInputs()
    {
        if (Input.IsCrouch)
            States.ChangeState<CrouchState>();
        else if (Define.platformType == EPlatformType.Standalone)
        {
            if (Input.IsRoll)
                States.ChangeState<RollState>();
        }
        else if (_isPressedSprint && !Input.IsSprint)
        {
            // On a touch screen, letting go of the sprint button rolls.
            _isPressedSprint = false;
            States.ChangeState<RollState>();
        }
        else
            _isPressedSprint |= Input.IsSprint;
    }

    void OnJumpInput()
    {
        if (!Input.OpeningPhone && Move.IsGrounded)
            States.ChangeState<ActionJumpState>();
    }

    void Land(bool fromStanding)
    {
        // The faster he moves on landing, the further down this list of separate weights he is;
        // only without movement does the kind of jump matter.
        Animation.ForceSetLayerWeight(AnimLayers.AdditiveBodyDefault, Input.CurMoveState switch
        {
            PlayerInputComp.MoveState.Walk => _moveStateConfig.landingAdditiveRatio_Walk,
            PlayerInputComp.MoveState.Run => _moveStateConfig.landingAdditiveRatio_Run,
            PlayerInputComp.MoveState.Sprint => _moveStateConfig.landingAdditiveRatio_Sprint,
            _ => fromStanding ? _moveStateConfig.landingAdditiveRatio_Idle_StandJump : _moveStateConfig.landingAdditiveRatio_Idle,
        });
        var key = fromStanding ? Key.JumpSituLand : Key.JumpLandAdditive;
        Animation.Play(key, AnimLayers.AdditiveBodyDefault);
        Animation.SetNormalizedTime(key, 0);
        Animation.SetSpeed(key, _moveStateConfig.landingAnimationPlaySpeed);
        // The callback removes itself first, then frees the layer, so a later end of the same
        // animation doesn't clear a lean.
        Animation.SetTransitionEndEvent(key, () =>
        {
            Animation.SetTransitionEndEvent(key, null);
            Animation.Stop(key);
            Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);
            _playingLandAnim = false;
        });
        Move.SetCustomForward(default);
        _playingLandAnim = true;
    }

    /// Leans into the curve.
    void SetBodyIncline()
    {
        // Sixty degrees or more between facing and target give the full lean; 30 degrees to the
        // right give a weight of 0.5.
        var lean = Input.IsMoving ? Math.Clamp(AngleBetween(Owner.Transform.Forward, _targetDirection) / 60, -1, 1) : 0;
        if (Math.Abs(lean) > 0.01f)
        {
            // The lean takes the layer over from the landing. With the flag down, the weight can
            // go to zero as soon as the curve ends.
            _playingLandAnim = false;
            Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, Math.Abs(lean));
            Animation.Play(lean > 0 ? Key.AdditiveBodyInclineRight : Key.AdditiveBodyInclineLeft, AnimLayers.AdditiveBodyDefault);
        }
        else if (!_playingLandAnim)
            Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);
    }
}
