using System.Numerics;
using Engine;
using Key = Veyra.Gameplay.Config.ConfigEnum.TransitionKey;

namespace Veyra.Gameplay.Modules.BigWorld.PlayerFsm;

/// In the air without having jumped.
[StandIn("weapons in hand, and the way back to firm ground that the server gives to who falls for six seconds")]
public sealed class FallingState : PlayerStateBase
{
    /// Share of the speed across the ground that is left after each physics step.
    const float airFriction = 0.05f;

    const float gravityFriction = 2.6f;

    public override void OnEnter() => Animation.Play(Key.Falling);

    public override void OnUpdate(float deltaTime)
    {
        if (IsInWater)
            States.ChangeState<SwimmingState>();
        else if (Owner.Motor.GroundingStatus.IsStableOnGround)
            States.ChangeState<MoveState>();
    }

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime)
    {
        if (Owner.Motor.GroundingStatus.IsStableOnGround)
            return;
        var fall = velocity.Y + comp.Gravity.Y * gravityFriction * deltaTime;
        // On ground that is too steep to stand on, sliding aside is all that leads down.
        velocity = Owner.Motor.GroundingStatus.FoundAnyGround ? velocity with { Y = fall } : new Vector3(velocity.X * airFriction, fall, velocity.Z * airFriction);
    }

    public override void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime)
    {
        if (Push > 0.01f && Input.CanInput)
            rotation = TurnTowards(rotation, comp.ToWorld(Input.MovementXy), 0.5f);
    }
}
