namespace Veyra.Play.Inventory;

/// What the player gains, loses and takes in the hand; the numbers are an item and how many of it.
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

    /// The counter turns, or has come to rest and is gone.
    public static readonly Event<bool> TokenShown = new("TokenShown");
}
