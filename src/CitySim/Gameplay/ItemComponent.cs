namespace CitySim.Gameplay;

/// <summary>An item that the player can take. Weapons have the ids 0 (revolver) and 1 (tommy gun).</summary>
public struct ItemComponent(int itemId, ItemType itemType) : IComponent
{
    public int ItemId = itemId;
    public ItemType ItemType = itemType;
}
