/*
 * Finds a value in the part of the message that its type calls for: the weapon, the plain item or
 * the hand item. For ItemProto, a missing part yields 0 or null. GetItemCfgId builds on GetCfgId
 * and turns a weapon's id into an item id through the weapon table.
 */
using Veyra.Config;
using Veyra.Mirrors;
using Veyra.Protocol;

namespace Veyra.Play.Inventory;

/// <summary>Reads common properties of an item message, whose fields differ for weapons, hand items and others.</summary>
public static class ItemProtoExItemProtoEx
{
    /// <summary>
    /// Normal stands for type None, the only type whose quantity is read from the message.
    /// </summary>
    const int Normal = (int)ConfigEnum.ItemType.None, Weapon = (int)ConfigEnum.ItemType.Weapon;

    public static int GetItemType(ItemProto item) => item.ItemType;

    public static int GetItemType(ItemProtoClient item) => item.ItemType;

    /// <summary>Returns the weapon's id for a weapon and the item's id for others.</summary>
    public static int GetCfgId(ItemProto item) =>
        item.ItemType == Weapon ? item.Weapon?.WeaponId ?? 0 : (item.Item ?? item.Handhold?.ItemInfo)?.PropId ?? 0;

    /// <summary>
    /// Anything but a weapon has its id in Item or, if that is null, in the hand item's ItemInfo.
    /// </summary>
    public static int GetCfgId(ItemProtoClient item) =>
        item.ItemType == Weapon ? item.Weapon.WeaponId : (item.Item.IsNull ? item.Handhold.ItemInfo : item.Item).PropId;

    /// <summary>Returns the item's id, even for a weapon; 0 if the tables lack the weapon.</summary>
    public static int GetItemCfgId(ItemProto item) => ItemId(item.ItemType, GetCfgId(item));

    public static int GetItemCfgId(ItemProtoClient item) => ItemId(item.ItemType, GetCfgId(item));

    /// <summary>
    /// Types other than None don't stack and count as 1, even if their part of the message is
    /// missing.
    /// </summary>
    public static int GetAmount(ItemProto item) => item.ItemType == Normal ? item.Item?.Quantity ?? 0 : 1;

    public static int GetAmount(ItemProtoClient item) => item.ItemType == Normal ? item.Item.Quantity : 1;

    public static int GetDurability(ItemProto item) => WeaponAttribute(item, WeaponAttributes.EnduranceLeft);

    public static int GetDurability(ItemProtoClient item) => item.ItemType != Weapon
        ? 0
        : (int)(item.Weapon.Attributes.Find(static attribute => attribute.Key == WeaponAttributes.EnduranceLeft)?.CurrentValue ?? 0);

    public static int GetMaxDurability(ItemProto item) => WeaponAttribute(item, WeaponAttributes.Endurance);

    public static long GetDuration(ItemProto item) => 0;

    /// <summary>
    /// For types other than these two the result is null, which Item.TryUpdateAttributes takes as
    /// "leave the attributes alone".
    /// </summary>
    public static PBList<AttributeProto>? GetAttributes(ItemProto item) => item.ItemType switch
    {
        Weapon => item.Weapon?.Attributes,
        Normal => item.Item?.Attributes,
        _ => null,
    };

    /// <summary>
    /// Returns the first attribute with the key, without its fraction: 57.9 gives 57. The result is
    /// 0 for other types, a missing weapon or a missing key.
    /// </summary>
    static int WeaponAttribute(ItemProto item, int key)
    {
        if (item.ItemType != Weapon || item.Weapon == null)
            return 0;
        foreach (var attribute in item.Weapon.Attributes)
            if (attribute.Key == key)
                return (int)attribute.CurrentValue;
        return 0;
    }

    static int ItemId(int type, int id) =>
        type != Weapon ? id : ConfigLoader.WeaponMap.TryGetValue(id, out var weapon) ? weapon.itemId : 0;
}
