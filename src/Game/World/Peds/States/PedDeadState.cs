namespace Veyra.World.Peds;

/// <summary>Another player lies dead.</summary>
public sealed class PedDeadState : PedStateBase
{
    public override bool IsOnGround => false;

    public override bool LeavesHandsFree => false;

    public override void OnEnter()
    {
        Owner.EventComp.SendEvent(EntityEventId.CanControlRagdoll, false);
        // Skips the fall if the player already lay on the ground or was dead when first seen.
        Animation.Play(DeadState.Clip)?.NormalizedTime = FromState is null or PedNearDeadState ? 1 : 0;
    }

    public override void OnExit() => Owner.EventComp.SendEvent(EntityEventId.CanControlRagdoll, true);
}
