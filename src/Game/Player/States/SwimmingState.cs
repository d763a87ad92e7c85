using System.Numerics;
using Engine;
using Key = Veyra.Gameplay.Config.ConfigEnum.TransitionKey;

namespace Veyra.Gameplay.Modules.BigWorld.PlayerFsm;

/// In water, in all directions.
[StandIn("weapons in hand, the controls on the screen, the sounds of water")]
public sealed class SwimmingState : PlayerStateBase
{
    const float _swimSpeed = 3, _swimSprintSpeed = 5, _waterResistance = 0.8f;

    /// How deep his feet are when he swims at the surface.
    const float FloatingDepth = 1.35f;

    /// Metres a second by which he comes up when he doesn't dive.
    const float Buoyancy = 0.8f;

    Key? playing;

    public override void OnEnter()
    {
        playing = null;
        Owner.Motor.SetGroundSolvingActivation(false);
    }

    public override void OnUpdate(float deltaTime)
    {
        var key = !Input.CanInput || Push < Still && !Input.SwimOn && !Input.SwimDown ? Key.SwimmingIdle : Input.SwimSprint ? Key.SwimmingSprint : Key.SwimmingRun;
        if (key != playing)
            Animation.Play(key);
        playing = key;
        if (!IsInWater)
            States.ChangeState<MoveState>();
        else if (Input.IsJump && IsAtSurface)
            States.ChangeState<ActionJumpState>();
    }

    public override void OnExit()
    {
        base.OnExit();
        Owner.Motor.SetGroundSolvingActivation(true);
    }

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime)
    {
        var up = !Input.CanInput ? 0 : Input.SwimOn ? 1 : Input.SwimDown ? -1 : 0;
        var direction = (Input.CanInput && Push >= Still ? comp.ToWorld(Input.MovementXy) : default) + Vector3.UnitY * up;
        var speed = (Input.SwimSprint ? _swimSprintSpeed : _swimSpeed) * _waterResistance;
        velocity = direction == default ? default : Vector3.Normalize(direction) * speed;
        // The surface holds him: he rises to it by and by, and not out of it.
        var rise = Owner.WaterDetectionComp.WaterSurfaceHeight - FloatingDepth - Owner.Motor.TransientPosition.Y;
        if (up == 0 || velocity.Y * deltaTime > rise)
            velocity.Y = Math.Clamp(rise / deltaTime, -1, up == 0 ? Buoyancy : speed);
    }

    public override void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime)
    {
        if (Input.CanInput && Push > Still)
            rotation = TurnTowards(rotation, comp.ToWorld(Input.MovementXy), 5 * deltaTime);
    }

    bool IsAtSurface => Owner.WaterDetectionComp.InWaterDepth < FloatingDepth + 0.2f;
}
