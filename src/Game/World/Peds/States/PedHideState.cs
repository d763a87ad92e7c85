namespace Veyra.World.Peds;

/// He has crept into something, and can be seen again when he comes out.
[StandIn("the places to hide in, which have movements for it")]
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
