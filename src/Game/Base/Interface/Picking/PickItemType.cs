namespace Veyra.Base.Interface;

/// <summary>Types of items that can be dragged.</summary>
public enum PickItemType
{
    BagItem, BoxItem, Equipment, Weapon, WeaponSlot, WeaponThrowable, ItemNearby, ItemNearbyArea, VehicleEquip, VehicleTrunk, Loot,
        WildEquip,
    NpcSteal, PlayerTradeItem, NpcTradeItem, Shortcut,
}
