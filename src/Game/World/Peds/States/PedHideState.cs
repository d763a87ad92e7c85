namespace Veyra.World.Peds;

/// He has crept into something, and can be seen again when he comes out.
[StandIn("how one sees others climb in and out")]
public sealed class PedHideState : PedBusyState
{
    public override void OnEnter()
    {
        base.OnEnter();
        Owner.SetIsHidden(true);
        Owner.SetColliderIsTrigger(true);
    }

    public override void OnExit()
    {
        Owner.SetIsHidden(false);
        Owner.SetColliderIsTrigger(false);
    }
}
