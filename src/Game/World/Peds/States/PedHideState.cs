namespace Veyra.World.Peds;

/// <summary>Another player climbs into a hiding place, is invisible there, and climbs out again.</summary>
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
