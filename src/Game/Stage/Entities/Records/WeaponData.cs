/*
 * Adds magazine and durability records to a weapon and chooses which of them its type needs. After
 * each update, OnUpdated passes the message's attributes to the child records, which are created
 * on first use, attached to the weapon and updated in place later. The shortcut properties return
 * 0 while a child is missing. Clone makes a deep copy.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class WeaponData
{
    /// <summary>The magazine. Null for weapons that don't shoot.</summary>
    public RemoteWeaponPropertyData? GunProperty { get; private set; }

    public WeaponCommonPropertyData? CommonProperty { get; private set; }

    /// <summary>
    /// Gives 0 if the configuration has no row for the weapon.
    /// </summary>
    public int ItemCfgId => ConfigLoader.WeaponMap.GetValueOrDefault(WeaponCfgId)?.itemId ?? 0;

    public int Durability => CommonProperty?.NowDurability ?? 0;

    public int MaxDurability => CommonProperty?.MaxDurability ?? 0;

    public static WeaponData? Clone(WeaponData? source)
    {
        if (source == null)
            return null;
        var clone = Create<WeaponData>();
        clone.WeaponCfgId = source.WeaponCfgId;
        clone.Level = source.Level;
        clone.Quality = source.Quality;
        // The child records change in place, so sharing them would let later updates of the source
        // alter the copy.
        clone.GunProperty = RemoteWeaponPropertyData.Clone(source.GunProperty);
        clone.CommonProperty = WeaponCommonPropertyData.Clone(source.CommonProperty);
        foreach (var (cell, appendix) in source.AppendixDataDict)
            clone.AppendixDataDict[cell] = RemoteWeaponAppendixData.Clone(appendix);
        foreach (var (type, enhance) in source.EnhanceDataDict)
            clone.EnhanceDataDict[type] = RemoteWeaponAppendixEnhanceData.Clone(enhance);
        return clone;
    }

    /// <summary>
    /// Creates the durability record if needed, so an existing one and its earlier values stay
    /// available for comparison.
    /// </summary>
    public void TryUpdateWeaponCommonProperty(PBList<AttributeProto> attributes)
    {
        if (CommonProperty == null)
        {
            CommonProperty = Create<WeaponCommonPropertyData>();
            CommonProperty.Attach(this);
        }
        CommonProperty.UpdateData(attributes);
    }

    public void TryUpdateWeaponGunProperty(PBList<AttributeProto> attributes)
    {
        if (GunProperty == null)
        {
            GunProperty = Create<RemoteWeaponPropertyData>();
            GunProperty.Attach(this);
        }
        GunProperty.UpdateData(attributes);
    }

    partial void OnUpdated(WeaponProto message)
    {
        var type = (ConfigEnum.WeaponType)message.WeaponType;
        // Firearms pass both type checks and get both records. Melee weapons only get durability,
        // and other types leave at the next check with neither.
        if (type is ConfigEnum.WeaponType.Remote or ConfigEnum.WeaponType.Melee)
            TryUpdateWeaponCommonProperty(message.Attributes);
        if (type != ConfigEnum.WeaponType.Remote)
            return;
        TryUpdateWeaponGunProperty(message.Attributes);
        // A firearm's message may lack this part, in which case appendices and enhancements stay
        // as they are.
        if (message.WeaponGunData is not { } gun)
            return;
        TryUpdateAppendixList(gun.AppendixList);
        TryUpdateEnhanceList(gun.EnhanceList);
    }

    /// <summary>
    /// Disposes of both children before dropping them, so the next update starts with new records.
    /// </summary>
    partial void OnReset()
    {
        GunProperty?.Dispose();
        CommonProperty?.Dispose();
        GunProperty = null;
        CommonProperty = null;
    }
}
