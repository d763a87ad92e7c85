namespace Veyra.World.Peds;

/// What another player's hand does in passing, as his own game says it.
public sealed class PedHandComp : Comp, IUpdate
{
    PedController owner = null!;
    string? shown;

    public void OnUpdate(float deltaTime)
    {
        var told = owner.Data?.Action?.CustomAction?.InteractTransitionPath;
        if (told == shown)
            return;
        shown = told;
        if (told is HandInPassing.Press or HandInPassing.PickUp)
            HandInPassing.Show(owner.AnimationComp, told);
    }

    protected override void OnAdd(ICompOwner owner) => this.owner = (PedController)owner;

    protected override void OnClear() => shown = null;
}
