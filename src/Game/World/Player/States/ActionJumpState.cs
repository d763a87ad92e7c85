using System.Numerics;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Player;

/// A jump, from the push off the ground to the landing.
[StandIn("weapons in hand")]
public sealed class ActionJumpState : PlayerStateBase
{
    /// A launch whose clip never ends is over then.
    const float LongestLaunch = 1;

    JumpStateConfig jumpStateConfig = new();
    float jumpSpeed;
    float maxHorizontalSpeed;
    float horizontalAcceleration;
    float launchTime;
    bool isJumping;
    Vector3 currentJumpDirection;

    public enum SubState { StandJumpLaunch, StandJumpLoop, MoveJumpLaunch, MoveJumpLoop, HoldGunJumpLaunch, HoldGunJumpLoop }

    public enum JumpType { None, StandJump, MoveJump, HoldGunJump }

    public SubState CurrentSubState { get; private set; }

    public JumpType CurrentJumpType { get; private set; }

    bool IsLaunch => CurrentSubState is SubState.StandJumpLaunch or SubState.MoveJumpLaunch;

    public override int GetSubStateId() => (int)CurrentSubState;

    public override void OnEnter()
    {
        var config = jumpStateConfig = StateConfigManager.Get<JumpStateConfig>("JumpState");
        (maxHorizontalSpeed, horizontalAcceleration) = Input.CurMoveState switch
        {
            PlayerInputComp.MoveState.Walk => (config.walkJumpHorizontalMaxSpeed, config.walkJumpHorizontalAcceleration),
            PlayerInputComp.MoveState.Run => (config.runJumpHorizontalMaxSpeed, config.runJumpHorizontalAcceleration),
            PlayerInputComp.MoveState.Sprint => (config.sprintJumpHorizontalMaxSpeed, config.sprintJumpHorizontalAcceleration),
            _ => (config.idleJumpHorizontalMaxSpeed, config.idleJumpHorizontalAcceleration),
        };
        TellSteadiness(DiffusionState.Jump);
        Animation.SetBodyIKWeight(0);
        isJumping = true;
        Move.IsJumping = true;
        launchTime = 0;
        currentJumpDirection = Owner.Transform.Forward;
        (CurrentSubState, CurrentJumpType, var key) = Push <= WalkBand
            ? (SubState.StandJumpLaunch, JumpType.StandJump, Key.JumpLaunchStand)
            : (SubState.MoveJumpLaunch, JumpType.MoveJump, Key.JumpLaunchMove);
        Owner.Motor.ForceUnground(0.3f);
        Animation.Play(key);
        Animation.SetNormalizedTime(key, 0);
        Animation.SetTransitionEndEvent(key, () =>
        {
            if (States.CurrentState == this)
                ToJumpLoop();
        });
    }

    public override void OnUpdate(float deltaTime)
    {
        launchTime += deltaTime;
        if (IsLaunch && launchTime > LongestLaunch)
            ToJumpLoop();
        if (IsLaunch)
            return;
        if (IsInWater)
            States.ChangeState<SwimmingState>();
        else if (Owner.Motor.GroundingStatus.IsStableOnGround)
            States.ChangeState<MoveState>();
    }

    public override void OnExit()
    {
        base.OnExit();
        Move.IsJumping = false;
        Animation.SetTransitionEndEvent(Key.JumpLaunchStand, null);
        Animation.SetTransitionEndEvent(Key.JumpLaunchMove, null);
    }

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime)
    {
        var stick = Input.CanInput ? comp.ToWorld(Input.MovementXy) : default;
        if (isJumping)
            velocity = TakeOff(stick);
        else
            Fly(ref velocity, stick, deltaTime);
        comp.SetVelocity(velocity);
        var flat = new Vector3(velocity.X, 0, velocity.Z);
        currentJumpDirection = flat.Length() < 0.01f ? Owner.Transform.Forward : Vector3.Normalize(flat);
    }

    public override void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime)
    {
        if (Push > Still)
            rotation = Angles.Looking(currentJumpDirection, Vector3.UnitY);
    }

    Vector3 TakeOff(Vector3 direction)
    {
        isJumping = false;
        jumpSpeed = jumpStateConfig.jumpUpSpeed;
        var speed = Input.CurMoveState switch
        {
            PlayerInputComp.MoveState.Walk => jumpStateConfig.walkJumpHorizontalMaxSpeed,
            PlayerInputComp.MoveState.Run => jumpStateConfig.runJumpHorizontalMaxSpeed,
            PlayerInputComp.MoveState.Sprint => jumpStateConfig.sprintJumpHorizontalMaxSpeed,
            _ => 1,
        };
        return direction * (speed * Owner.moveSpeed) + Vector3.UnitY * jumpSpeed;
    }

    void Fly(ref Vector3 velocity, Vector3 stick, float deltaTime)
    {
        var speed = new Vector2(velocity.X, velocity.Z).Length();
        if (stick != default)
            speed += Math.Clamp(maxHorizontalSpeed - speed, -horizontalAcceleration * deltaTime, horizontalAcceleration * deltaTime);
        // A ceiling takes the speed, but nothing gives any.
        jumpSpeed = Math.Min(jumpSpeed, Math.Max(velocity.Y, 0) + Math.Min(jumpSpeed, 0));
        jumpSpeed = jumpSpeed >= 0
            ? jumpSpeed + jumpStateConfig.upGravity * deltaTime
            : Math.Max(jumpSpeed + jumpStateConfig.downGravity * deltaTime, jumpStateConfig.maxFallSpeed);
        var direction = currentJumpDirection;
        if (stick != default)
        {
            var most = deltaTime * Input.CurMoveState switch
            {
                PlayerInputComp.MoveState.Walk => jumpStateConfig.velocityAngleSpeed_walk,
                PlayerInputComp.MoveState.Run => jumpStateConfig.velocityAngleSpeed_run,
                PlayerInputComp.MoveState.Sprint => jumpStateConfig.velocityAngleSpeed_sprint,
                _ => jumpStateConfig.velocityAngleSpeed_idle,
            };
            direction = Vector3.Transform(direction,
                Angles.ToRotation(new Vector3(0, Math.Clamp(AngleBetween(direction, stick), -most, most), 0)));
        }
        velocity = direction * speed + Vector3.UnitY * jumpSpeed;
    }

    void ToJumpLoop()
    {
        var key = CurrentSubState == SubState.StandJumpLaunch ? Key.JumpLoopStand : Key.JumpLoopMove;
        CurrentSubState++;
        Animation.Play(key);
        Animation.SetNormalizedTime(key, 0);
    }
}
