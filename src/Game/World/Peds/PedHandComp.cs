namespace Veyra.World.Peds;

/// <summary>Shows short hand movements of another player, such as pressing a button or picking something up.</summary>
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
