/*
 * Acts both as a component of the player and as owner of a nested collection, to which it passes
 * each update and which it disposes when cleared.
 */
namespace Veyra.World.Player;

/// <summary>Groups the components for the player's interactions with vehicles and NPCs.</summary>
public sealed class InteractCompNew : Comp, ICompOwner, IUpdate
{
    public CompCollection? Comps { get; private set; }

    public new PlayerController Owner { get; private set; } = null!;

    public PlayerInteractWithVehicleComp playerInteractWithVehicleComp { get; private set; } = null!;

    public DrivingComp DrivingComp { get; private set; } = null!;

    public PlayerInteractWithNpcComp PlayerInteractWithNpcComp { get; private set; } = null!;

    public bool IsInteracting { get; private set; }

    /// <summary>
    /// DrivingComp passes true when a seat is taken and false when the ride ends.
    /// </summary>
    public void SetIsInteracting(bool value) => IsInteracting = value;

    public void OnUpdate(float dt) => Comps?.UpdateComps(dt);

    protected override void OnAdd(ICompOwner owner)
    {
        // Must be set before the components are added, because DrivingComp reads it in its own
        // OnAdd.
        Owner = (PlayerController)owner;
        Comps = CompCollection.Create();
        playerInteractWithVehicleComp = this.AddComp<PlayerInteractWithVehicleComp>()!;
        DrivingComp = this.AddComp<DrivingComp>()!;
        PlayerInteractWithNpcComp = this.AddComp<PlayerInteractWithNpcComp>()!;
    }

    protected override void OnClear()
    {
        Comps?.Dispose();
        Comps = null;
        IsInteracting = false;
    }
}
