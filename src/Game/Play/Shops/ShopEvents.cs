namespace Veyra.Play.Shops;

public static class ShopEvents
{
    /// <summary>An item in a list was clicked.</summary>
    public static readonly Event<InventorySlotWidget> SelectInventoryItem = new("SelectInventoryItem");

    /// <summary>The selection of all items for sale has become complete or incomplete.</summary>
    public static readonly Event<bool> RefreshSelectAllButton = new("RefreshSelectAllButton");

    /// <summary>The goods of the current shop or their stock were loaded again.</summary>
    public static readonly Event GoodsChanged = new("GoodsChanged");

    /// <summary>The content of the cart has changed.</summary>
    public static readonly Event CartChanged = new("CartChanged");
}
