namespace Veyra.Play.Inventory;

/// <summary>The items in the trunk of the player's car.</summary>
public sealed class StoreTrunkData : StoreData
{
    public StoreBackpackData Trunk { get; } = Create<StoreBackpackData>();

    public override void Clear() => Trunk.Clear();
}
