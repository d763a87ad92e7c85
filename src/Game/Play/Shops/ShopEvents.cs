namespace Veyra.Play.Shops;

public static class ShopEvents
{
    /// A thing among others was clicked.
    public static readonly Event<InventorySlotWidget> SelectInventoryItem = new("SelectInventoryItem");
}
