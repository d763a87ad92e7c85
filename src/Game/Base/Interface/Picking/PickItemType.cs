namespace Veyra.Base.Interface;

/// What is carried.
public enum PickItemType
{
    BagItem, BoxItem, Equipment, Weapon, WeaponSlot, WeaponThrowable, ItemNearby, ItemNearbyArea, VehicleEquip, VehicleTrunk, Loot,
        WildEquip,
    NpcSteal, PlayerTradeItem, NpcTradeItem, Shortcut,
}
