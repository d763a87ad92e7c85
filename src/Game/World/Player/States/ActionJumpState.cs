/*
 * Carries a jump from launch to landing or water. OnEnter fixes the limits for the flight, picks a
 * standing or moving launch and, in water, looks for an edge. The next UpdateVelocity gives the
 * one upward push through LeaveWater or TakeOff; later calls update jumpSpeed, either on the way
 * to the edge or in Fly. The end of the launch animation or a time limit leads to the loop, after
 * which OnUpdate watches for water and ground.
 */
using System.Numerics;
using Engine.Physics;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Player;

/// <summary>The player jumps. A jump out of deep water lifts the player to chest height, or onto an edge within reach.</summary>
public sealed class ActionJumpState : PlayerStateBase
{
    /// <summary>Seconds after which the launch ends, even if its animation doesn't.</summary>
    const float LongestLaunch = 1;

    /// <summary>Height in metres of a jump in open water.</summary>
    const float OutOfWater = 0.55f;

    /// <summary>Greatest height in metres of an edge above the water.</summary>
    const float HighestEdge = 1.9f;

    /// <summary>Greatest distance in metres to an edge.</summary>
    const float FurthestEdge = 1.6f;

    /// <summary>Metres that the jump rises above the edge.</summary>
    const float OverEdge = 0.3f;

    /// <summary>Horizontal speed in metres per second towards an edge.</summary>
    const float ToEdge = 2.2f;

    JumpStateConfig jumpStateConfig = new();
    /// <summary>
    /// Vertical speed in metres per second, carried from one velocity update to the next; negative
    /// while falling.
    /// </summary>
    float jumpSpeed;
    /// <summary>
    /// Limits for the flight, chosen by the move state on entry. A later change of move state
    /// alters only how fast the flight turns.
    /// </summary>
    float maxHorizontalSpeed;
    float horizontalAcceleration;
    float launchTime;
    /// <summary>
    /// isJumping is true only from OnEnter until the first velocity update, which gives the push
    /// and clears it. isFromWater holds for the whole jump.
    /// </summary>
    bool isJumping, isFromWater;

    /// <summary>Edge onto which the player jumps out of the water; null if none.</summary>
    Vector3? edge;
    /// <summary>
    /// Horizontal unit direction of the flight, or the player's forward direction when there is
    /// hardly any horizontal speed.
    /// </summary>
    Vector3 currentJumpDirection;

    /// <summary>
    /// Each loop must directly follow its launch, because ToJumpLoop gets from one to the other by
    /// adding one. GetSubStateId also exposes these numbers.
    /// </summary>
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
        // A negative speed left from an earlier fall would make OnUpdate end a jump out of water
        // before its push.
        launchTime = jumpSpeed = 0;
        currentJumpDirection = Owner.Transform.Forward;
        isFromWater = IsInWater;
        // A push within WalkBand counts as standing, so a slight touch of the stick still gives
        // the standing launch.
        edge = isFromWater ? FindEdge() : null;
        (CurrentSubState, CurrentJumpType, var key) = Push <= WalkBand
            ? (SubState.StandJumpLaunch, JumpType.StandJump, Key.JumpLaunchStand)
            : (SubState.MoveJumpLaunch, JumpType.MoveJump, Key.JumpLaunchMove);
        // Releases the player from the ground before the velocity update adds the upward speed.
        Owner.Motor.ForceUnground(0.3f);
        Animation.Play(key);
        Animation.SetNormalizedTime(key, 0);
        // The check keeps a late callback from playing the loop over the animation of another
        // state.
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
        // At launch the player still touches the ground or water they are leaving, so neither may
        // end the jump yet. A jump out of water that is already falling is checked early, so the
        // player swims again without waiting for the animation.
        if (IsLaunch && !(isFromWater && jumpSpeed < 0))
            return;
        // Water is tested first, so a player who stands on the bottom in deep enough water swims.
        if (IsInWater)
            States.ChangeState<SwimmingState>();
        else if (Owner.Motor.GroundingStatus.IsStableOnGround)
            StandAgain();
    }

    public override void OnExit()
    {
        base.OnExit();
        Move.IsJumping = false;
        // Either launch may have been started, so both callbacks are removed.
        Animation.SetTransitionEndEvent(Key.JumpLaunchStand, null);
        Animation.SetTransitionEndEvent(Key.JumpLaunchMove, null);
    }

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime)
    {
        // Without input the stick counts as centred, and Fly then keeps the speed and direction.
        var stick = Input.CanInput ? comp.ToWorld(Input.MovementXy) : default;
        // The push comes first and happens once. A jump to an edge then ignores the stick and
        // keeps a constant horizontal speed, so that the player arrives above the edge.
        if (isJumping)
            velocity = isFromWater ? LeaveWater(stick) : TakeOff(stick);
        else if (edge != null)
            velocity = currentJumpDirection * ToEdge + Vector3.UnitY * (jumpSpeed += jumpStateConfig.upGravity * deltaTime);
        else
            Fly(ref velocity, stick, deltaTime);
        comp.SetVelocity(velocity);
        // Remembered for the next update and for UpdateRotation. Normalizing a vector of zero
        // length would give NaN, hence the fallback to the forward direction.
        var flat = new Vector3(velocity.X, 0, velocity.Z);
        currentJumpDirection = flat.Length() < 0.01f ? Owner.Transform.Forward : Vector3.Normalize(flat);
    }

    public override void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime)
    {
        // Aiming wins over the direction of flight. With neither a fight nor a push, the rotation
        // stays as it is.
        if (Owner.GunFightComp.IsFighting)
            rotation = TurnToAim(comp, rotation, deltaTime);
        else if (Push > Still)
            rotation = Angles.Looking(currentJumpDirection, Vector3.UnitY);
    }

    /// <summary>Returns the nearest ground ahead that is above the water and has room to stand; null if none.</summary>
    Vector3? FindEdge()
    {
        const float step = 0.25f, stature = 1.8f;
        var way = Push > Still ? Move.ToWorld(Input.MovementXy) : Owner.Transform.Forward;
        // Rays start 1.9 m above the surface and reach 1.9 m down, so they can't find ground below
        // the water.
        var above = Owner.Motor.TransientPosition with { Y = Owner.WaterDetectionComp.WaterSurfaceHeight + HighestEdge };
        // Tries 0.5, 0.75, 1, 1.25 and 1.5 m, near to far, so the first match is the nearest. A
        // normal above 0.7 allows slopes up to about 45 degrees. The second ray starts 0.1 m above
        // the ground, so as not to hit it, and looks for a ceiling.
        for (var ahead = step * 2; ahead <= FurthestEdge; ahead += step)
            if (PhysicsWorld.Ray(above + way * ahead, -Vector3.UnitY, out var hit, HighestEdge, mask, TriggerRule.Ignore)
                && hit.Normal.Y > 0.7f && !PhysicsWorld.Ray(hit.Point + Vector3.UnitY * 0.1f, Vector3.UnitY, out _, stature, mask,
                    TriggerRule.Ignore))
                return hit.Point;
        return null;
    }

    Vector3 LeaveWater(Vector3 stick)
    {
        isJumping = false;
        var place = Owner.Motor.TransientPosition;
        // An edge 1.2 m above the player gives a rise of 1.5 m.
        var rise = edge is { } ground ? ground.Y + OverEdge - place.Y : OutOfWater;
        // Speed needed to reach that height, from v² = 2gh. The gravity must be negative: at -10,
        // a rise of 0.55 m needs the root of 11, about 3.3 m/s.
        jumpSpeed = MathF.Sqrt(2 * rise * -jumpStateConfig.upGravity);
        var way = edge is { } goal ? Flat(goal - place) * ToEdge : stick;
        return way + Vector3.UnitY * jumpSpeed;
    }

    Vector3 TakeOff(Vector3 direction)
    {
        isJumping = false;
        jumpSpeed = jumpStateConfig.jumpUpSpeed;
        // Without a move state the factor is 1, so the stick alone sets the speed. A centred stick
        // gives a jump straight up.
        var speed = Input.CurMoveState switch
        {
            PlayerInputComp.MoveState.Walk => jumpStateConfig.walkJumpHorizontalMaxSpeed,
            PlayerInputComp.MoveState.Run => jumpStateConfig.runJumpHorizontalMaxSpeed,
            PlayerInputComp.MoveState.Sprint => jumpStateConfig.sprintJumpHorizontalMaxSpeed,
            _ => 1,
        };
        return direction * (speed * Owner.MoveSpeed) + Vector3.UnitY * jumpSpeed;
    }

    void Fly(ref Vector3 velocity, Vector3 stick, float deltaTime)
    {
        var speed = new Vector2(velocity.X, velocity.Z).Length();
        // Moves the speed towards the limit from either side, by no more than the acceleration
        // allows. At 6 with a limit of 4 and a step of 1, the result is 5.
        if (stick != default)
            speed += Math.Clamp(maxHorizontalSpeed - speed, -horizontalAcceleration * deltaTime, horizontalAcceleration * deltaTime);
        // A ceiling stops the upward movement. Collisions never add any.
        jumpSpeed = Math.Min(jumpSpeed, Math.Max(velocity.Y, 0) + Math.Min(jumpSpeed, 0));
        // Rising and falling have separate gravities. maxFallSpeed must be negative, as the larger
        // value wins: at a limit of -10, a fall of -10.5 becomes -10.
        jumpSpeed = jumpSpeed >= 0
            ? jumpSpeed + jumpStateConfig.upGravity * deltaTime
            : Math.Max(jumpSpeed + jumpStateConfig.downGravity * deltaTime, jumpStateConfig.maxFallSpeed);
        var direction = currentJumpDirection;
        if (stick != default)
        {
            // Largest turn in this update. If the stick is 90 away from the flight and this is 3,
            // the flight turns by 3 towards it.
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
        // Must be read before the next line, which changes the sub-state being compared.
        var key = CurrentSubState == SubState.StandJumpLaunch ? Key.JumpLoopStand : Key.JumpLoopMove;
        CurrentSubState++;
        Animation.Play(key);
        Animation.SetNormalizedTime(key, 0);
    }
}
