namespace Veyra.World.Peds;

/// He creeps into something, where nobody sees him, and comes out again.
public sealed class PedHideState : PedAnimationSynchInteractState
{
    public override void OnEnter()
    {
        base.OnEnter();
        Owner.SetColliderIsTrigger(true);
    }

    public override void OnUpdate(float deltaTime)
    {
        base.OnUpdate(deltaTime);
        Owner.SetIsHidden(Owner.Data?.Action?.CustomAction?.InteractTransitionPath != HideState.Climb);
    }

    public override void OnExit()
    {
        base.OnExit();
        Owner.SetIsHidden(false);
        Owner.SetColliderIsTrigger(false);
    }
}
