namespace Veyra.World.Player;

/// <summary>Keeps the navigation mesh loaded around the player.</summary>
public sealed class StreamingNavmeshComp : Comp, IUpdate
{
    Controller? owner;

    public void OnUpdate(float deltaTime) => NavmeshManager.StreamingCenter = owner?.Transform.Position;

    protected override void OnAdd(ICompOwner owner) => this.owner = (Controller)owner;

    protected override void OnClear() => owner = null;
}
