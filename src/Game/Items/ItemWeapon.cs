/*
 * Adds weapon numbers and a WeaponData to an item. Initialize fills them from an ItemProto,
 * CloneData from another weapon, and OnDispose gives them up; later changes come in through
 * SetDurability and TryUpdateAttributes.
 */
using Veyra.Framework.Lib;
using Veyra.Gameplay.Config;
using Veyra.MLogRuntime;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld;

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
        // WeaponData is null when the item came without weapon data, and then only the base
        // class's part of the update happens.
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
        (WeaponCfgId, Quality) = (weapon.WeaponId, (ConfigEnum.ItemQuality)weapon.WeaponQuality);
        (Durability, MaxDurability) = (ItemProtoExItemProtoEx.GetDurability(data), ItemProtoExItemProtoEx.GetMaxDurability(data));
    }

    protected override void CloneData(Item source)
    {
        base.CloneData(source);
        // The base class has copied its part by now; from an item of another class nothing more is
        // taken.
        if (source is not ItemWeapon weapon)
            return;
        (WeaponCfgId, Durability, MaxDurability) = (weapon.WeaponCfgId, weapon.Durability, weapon.MaxDurability);
        // OnDispose disposes of WeaponData, so with a plain assignment two items would end the
        // same one.
        WeaponData = WeaponData.Clone(weapon.WeaponData);
    }

    protected override void OnDispose()
    {
        WeaponData?.Dispose();
        (WeaponData, WeaponCfgId, Durability, MaxDurability) = (null, 0, 0, 0);
    }
}
