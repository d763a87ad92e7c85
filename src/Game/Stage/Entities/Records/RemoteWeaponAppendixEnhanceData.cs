/*
 * Copies an enhancement with its type and its four values into a new record, so that
 * WeaponData.Clone shares no enhancement with its source.
 */
namespace Veyra.Stage.Entities;

public partial class RemoteWeaponAppendixEnhanceData
{
    public static RemoteWeaponAppendixEnhanceData Clone(RemoteWeaponAppendixEnhanceData source)
    {
        var clone = Create<RemoteWeaponAppendixEnhanceData>();
        clone.EnhanceType = source.EnhanceType;
        clone.Base = source.Base;
        clone.Percent = source.Percent;
        clone.Replace = source.Replace;
        clone.MulPercent = source.MulPercent;
        return clone;
    }
}
