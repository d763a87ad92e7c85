namespace Veyra.Play.Shops;

public static class ShopEvents
{
    /// A thing among others was clicked.
    public static readonly Event<InventorySlotWidget> SelectInventoryItem = new("SelectInventoryItem");

    /// All that the counter would buy is picked, or not any more.
    public static readonly Event<bool> RefreshSelectAllButton = new("RefreshSelectAllButton");

    /// What lies in the cart has changed.
    public static readonly Event CartChanged = new("CartChanged");
}
