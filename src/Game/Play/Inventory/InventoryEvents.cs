namespace Veyra.Play.Inventory;

/// <summary>Events about the player's items and money. Two numbers are an item's id and its count.</summary>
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

    /// <summary>The counter of money appears (true), or has finished and disappears (false).</summary>
    public static readonly Event<bool> TokenShown = new("TokenShown");
}
