/*
 * Names the categories that an IPickInstance can report through its PickItemType property.
 */
namespace Veyra.Base.Interface;

public enum PickItemType
{
    BagItem, BoxItem, Equipment, Weapon, WeaponSlot, WeaponThrowable, ItemNearby, ItemNearbyArea, VehicleEquip, VehicleTrunk, Loot,
        WildEquip,
    NpcSteal, PlayerTradeItem, NpcTradeItem, Shortcut,
}
