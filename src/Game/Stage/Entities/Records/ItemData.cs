namespace Veyra.Stage.Entities;

public partial class ItemData
{
    const int WeaponType = 1;

    /// <summary>Type of the item: 0 for a normal item, 1 for a weapon.</summary>
    public int GetItemType => ItemType;

    public int GetItemCfgId => ItemType == WeaponType ? Weapon?.ItemCfgId ?? 0 : NormalItem?.ItemCfgId ?? 0;

    public int GetAmount => ItemType == 0 ? NormalItem?.Amount ?? 0 : 1;

    public int GetDurability => ItemType == WeaponType ? Weapon?.Durability ?? 0 : 0;
}
