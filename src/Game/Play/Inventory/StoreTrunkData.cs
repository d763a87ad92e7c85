namespace Veyra.Play.Inventory;

/// What lies in the trunk of his car: a bag without wheels.
public sealed class StoreTrunkData : StoreData
{
    public StoreBackpackData Trunk { get; } = Create<StoreBackpackData>();

    public override void Clear() => Trunk.Clear();
}
