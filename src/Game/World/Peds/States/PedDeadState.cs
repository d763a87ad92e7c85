namespace Veyra.World.Peds;

/// He lies where he fell.
public sealed class PedDeadState : PedStateBase
{
    public override bool IsOnGround => false;

    public override bool LeavesHandsFree => false;

    public override void OnEnter()
    {
        Owner.EventComp.SendEvent(EntityEventId.CanControlRagdoll, false);
        // Who lies there already doesn't fall again, nor for somebody who comes by.
        Animation.Play(DeadState.Clip)?.NormalizedTime = FromState is null or PedNearDeadState ? 1 : 0;
    }

    public override void OnExit() => Owner.EventComp.SendEvent(EntityEventId.CanControlRagdoll, true);
}
