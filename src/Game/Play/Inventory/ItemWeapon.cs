/*
 * Adds a weapon's state to an item: its own id, its durability and its WeaponData. Item.Create
 * takes the object from the reference pool and runs Initialize; later changes arrive through
 * TryUpdateAttributes and SetDurability. OnDispose resets the state before the object is used
 * again.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Inventory;

public sealed class ItemWeapon : Item
{
    public int WeaponCfgId { get; private set; }

    public int Durability { get; private set; }

    public int MaxDurability { get; private set; }

    public WeaponData? WeaponData { get; private set; }

    public override void SetDurability(int durability) => Durability = durability;

    public override void TryUpdateAttributes(PBList<AttributeProto>? attributes)
    {
        base.TryUpdateAttributes(attributes);
        // The base class's Initialize calls this while WeaponData is still null; InitData reads
        // the weapon's message afterwards.
        if (attributes == null || WeaponData == null)
            return;
        WeaponData.TryUpdateWeaponCommonProperty(attributes);
        WeaponData.TryUpdateWeaponGunProperty(attributes);
    }

    protected override void Initialize(ItemProto data, int index)
    {
        base.Initialize(data, index);
        if (data.Weapon is not { } weapon)
        {
            MLog.Error?.Log(LogModule.Item + "Item initialize: Weapon data is null");
            return;
        }
        WeaponData = IData.Create<WeaponData>();
        WeaponData.InitData(weapon);
        WeaponCfgId = weapon.WeaponId;
        // Must follow the base class's Initialize, which resets Quality to its default.
        Quality = (ConfigEnum.ItemQuality)weapon.WeaponQuality;
        Durability = ItemProtoExItemProtoEx.GetDurability(data);
        MaxDurability = ItemProtoExItemProtoEx.GetMaxDurability(data);
    }

    protected override void CloneData(Item source)
    {
        base.CloneData(source);
        if (source is not ItemWeapon weapon)
            return;
        WeaponCfgId = weapon.WeaponCfgId;
        Durability = weapon.Durability;
        MaxDurability = weapon.MaxDurability;
        WeaponData = WeaponData.Clone(weapon.WeaponData);
    }

    protected override void OnDispose()
    {
        // Pooled objects are reused, and Initialize stops early if the message has no weapon, so
        // values left here would turn up in another item.
        WeaponData?.Dispose();
        WeaponData = null;
        WeaponCfgId = 0;
        Durability = 0;
        MaxDurability = 0;
    }
}
