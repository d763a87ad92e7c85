namespace Veyra.Play.Inventory;

/// <summary>Events about the player's items and money. Those of items carry the item's id and the amount.</summary>
public static class InventoryEvents
{
    public static readonly Event<int, int> AddItem = new("AddItem");
    public static readonly Event<int, int> RemoveItem = new("RemoveItem");
    public static readonly Event<int, int> UpdateItem = new("UpdateItem");
    public static readonly Event AnyItemUpdate = new("AnyItemUpdate");
    public static readonly Event AnyVehicleItemUpdate = new("AnyVehicleItemUpdate");
    public static readonly Event WheelWeaponChanged = new("WheelWeaponChanged");
    public static readonly Event<int> WeaponRepaired = new("WeaponRepaired");
    public static readonly Event UpdateCurrencyAmount = new("UpdateCurrencyAmount");
    public static readonly Event<int> UpdateCurrencyAmountWithChange = new("UpdateCurrencyAmountWithChange");

    /// <summary>Sent with true when the counter of the player's money appears, and with false when it has gone.</summary>
    public static readonly Event<bool> TokenShown = new("TokenShown");
}
