using System.Numerics;
using Engine.Physics;

namespace Veyra.World.Player;

/// <summary>The player swims or dives.</summary>
public sealed class SwimmingState : PlayerStateBase
{
    const string Clips = "Animation/Transitions/Player/Swimming/anim_chr_swimming_";
    const string StartClip = Clips + "start.asset", IdleClip = Clips + "idle.asset", MoveClip = Clips + "run.asset", SprintClip = Clips
        + "sprint.asset";

    /// <summary>Swimming speed in metres per second, before the water's resistance.</summary>
    const float SwimSpeed = 3;

    /// <summary>Fast swimming speed in metres per second, before the water's resistance.</summary>
    const float SwimSprintSpeed = 5;

    /// <summary>Factor by which the water's resistance reduces the swimming speeds.</summary>
    const float WaterResistance = 0.8f;

    /// <summary>Depth of the feet in metres while floating at the surface.</summary>
    const float FloatingDepth = 1.35f;

    /// <summary>Speed in metres per second at which the player rises when not diving.</summary>
    const float Buoyancy = 1.4f;

    /// <summary>Share of a fall's speed that the water absorbs in each physics step.</summary>
    const float Drag = 0.25f;

    /// <summary>Distance in metres within which walls are noticed.</summary>
    const float Reach = 2.2f;

    /// <summary>Distance in metres that the player keeps from a wall.</summary>
    const float ArmLength = 0.65f;

    /// <summary>Cosine of the angle to a wall above which the player stops; otherwise the player turns along it.</summary>
    const float HeadOn = 0.8f;

    readonly FastFsm<SubState, SubStateTrigger> subFsm = new();

    /// <summary>Direction from the wall ahead to the player; zero if there is none.</summary>
    Vector3 wall;

    /// <summary>Distance in metres to the wall ahead.</summary>
    float wallDistance;

    /// <summary>Strength of the strokes, from 0 to 1.</summary>
    float velocity;

    Vector3 swimDirection;

    public enum SubState { SwimmingIdle, SwimmingMove, SwimmingSprint, SwimmingStart, SwimmingStop }

    public enum SubStateTrigger { Idle, Move, Sprint, Start, Stop }

    public SubState CurrentSubState => subFsm.CurrentState;

    public override void OnInit()
    {
        subFsm.Configure(SubState.SwimmingStart).OnEnter(EnterStart)
            .Permit(SubState.SwimmingIdle, SubStateTrigger.Idle).Permit(SubState.SwimmingMove, SubStateTrigger.Move)
            .Permit(SubState.SwimmingSprint, SubStateTrigger.Sprint);
        subFsm.Configure(SubState.SwimmingIdle).OnEnter(() => Animation.Play(IdleClip))
            .Permit(SubState.SwimmingMove, SubStateTrigger.Move).Permit(SubState.SwimmingSprint, SubStateTrigger.Sprint);
        subFsm.Configure(SubState.SwimmingMove).OnEnter(() => Animation.Play(MoveClip))
            .OnUpdate(_ => Animation.SetParameter(MoveClip, Stroke))
            .Permit(SubState.SwimmingIdle, SubStateTrigger.Idle).Permit(SubState.SwimmingSprint, SubStateTrigger.Sprint);
        subFsm.Configure(SubState.SwimmingSprint).OnEnter(() => Animation.Play(SprintClip))
            .OnUpdate(_ => Animation.SetParameter(SprintClip, new Vector2(swimDirection.X, swimDirection.Y)))
            .Permit(SubState.SwimmingIdle, SubStateTrigger.Idle).Permit(SubState.SwimmingMove, SubStateTrigger.Move);
    }

    public override void OnEnter()
    {
        Animation.SetBodyIKWeight(0);
        subFsm.Start(SubState.SwimmingStart);
        Owner.Motor.SetGroundSolvingActivation(false);
    }

    public override void OnUpdate(float deltaTime)
    {
        LookAhead();
        if (Input.CanInput)
            Steer();
        subFsm.Update(deltaTime);
        if (!IsInWater)
            States.ChangeState<MoveState>();
        else if (Input.IsJump && IsAtSurface)
            States.ChangeState<ActionJumpState>();
    }

    public override void OnExit()
    {
        base.OnExit();
        Animation.SetBodyIKWeight(1);
        Owner.Motor.SetGroundSolvingActivation(true);
    }

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime)
    {
        var up = !Input.CanInput ? 0 : Input.SwimOn ? 1 : Input.SwimDown ? -1 : 0;
        var direction = (Input.CanInput && Push >= Still ? comp.ToWorld(Input.MovementXy) : default) + Vector3.UnitY * up;
        var speed = (Input.SwimSprint ? SwimSprintSpeed : SwimSpeed) * WaterResistance;
        var fall = velocity.Y;
        velocity = direction == default ? default : Vector3.Normalize(direction) * speed;
        var towards = -Vector3.Dot(velocity, wall);
        velocity += wall * Math.Max(towards - Math.Max((wallDistance - ArmLength) * 4, 0), 0);
        // The player rises slowly to the surface but not above it.
        var rise = Owner.WaterDetectionComp.WaterSurfaceHeight - FloatingDepth - Owner.Motor.TransientPosition.Y;
        if (up == 0 || velocity.Y * deltaTime > rise)
            velocity.Y = Math.Clamp(rise / deltaTime, -1, up == 0 ? Buoyancy : speed);
        // A player who falls into the water sinks at first.
        if (fall < -speed)
            velocity.Y = float.Lerp(fall, velocity.Y, Drag);
    }

    public override void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime)
    {
        if (Input.CanInput && Push > Still)
            rotation = TurnTowards(rotation, Heading, 5 * deltaTime);
    }

    Vector3 Wanted => Push >= Still ? Move.ToWorld(Input.MovementXy) : default;

    Vector3 Heading => Wanted is var wanted && Vector3.Dot(wanted, -wall) is > 0 and < HeadOn
        ? Flat(wanted - wall * Vector3.Dot(wanted, wall)) : wanted;

    /// <summary>True if a wall leaves no room for the swimming animation.</summary>
    bool IsBeforeWall => wall != default && (Vector3.Dot(Wanted, -wall) >= HeadOn || Vector3.Dot(Owner.Transform.Forward, -wall) > 0.5f);

    /// <summary>Finds the wall ahead. Shores that the player can walk up are ignored.</summary>
    void LookAhead()
    {
        const float radius = 0.1f;
        var direction = Wanted == default ? Flat(Owner.Transform.Forward) : Wanted;
        var isSeen = PhysicsWorld.SweepSphere(Owner.Motor.TransientPosition + Vector3.UnitY * WaterDetectionComp.ChestHeight, radius,
            direction, out var hit, Reach, mask, TriggerRule.Ignore);
        wall = isSeen && hit.Normal.Y < 0.6f ? Flat(hit.Normal) : default;
        wallDistance = hit.Distance * -Vector3.Dot(direction, wall) + radius;
    }

    bool IsAtSurface => Owner.WaterDetectionComp.InWaterDepth < FloatingDepth + 0.2f;

    /// <summary>Returns the animation's parameter. Moving up or down is shown as a gentle stroke.</summary>
    Vector2 Stroke => swimDirection.Y switch
    {
        > 0.5f => new Vector2(0, 0.1f),
        < -0.5f => new Vector2(0, -0.1f),
        _ => new Vector2(swimDirection.X, swimDirection.Y) * velocity,
    };

    void Steer()
    {
        if (Push < Still && !Input.SwimOn && !Input.SwimDown || IsBeforeWall)
        {
            velocity = 0;
            swimDirection = default;
            subFsm.Fire(SubStateTrigger.Idle);
        }
        else if (Input.SwimOn || Input.SwimDown)
        {
            velocity = 1;
            swimDirection = Input.SwimOn ? Vector3.UnitY : -Vector3.UnitY;
            subFsm.Fire(SubStateTrigger.Move);
        }
        else
        {
            var way = Vector2.Normalize(Input.MovementXy);
            velocity = Input.SwimSprint ? 1 : Math.Min(Input.MovementXy.Length(), 1);
            swimDirection = new Vector3(way, 0);
            subFsm.Fire(Input.SwimSprint ? SubStateTrigger.Sprint : SubStateTrigger.Move);
        }
    }

    void EnterStart()
    {
        if (Animation.Play(StartClip) == null)
            return;
        Animation.SetTransitionEndEvent(StartClip, () =>
        {
            Animation.SetTransitionEndEvent(StartClip, null);
            subFsm.Fire(SubStateTrigger.Idle);
        });
    }
}
