/*
 * Copies an enhancement's type and its four values into a new object from Create. A field added to
 * the class needs adding here too, or clones lack it.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public partial class RemoteWeaponAppendixEnhanceData
{
    public static RemoteWeaponAppendixEnhanceData Clone(RemoteWeaponAppendixEnhanceData source)
    {
        var clone = Create<RemoteWeaponAppendixEnhanceData>();
        (clone._enhanceType, clone._base, clone._percent, clone._replace, clone._mulPercent) =
            (source.EnhanceType, source.Base, source.Percent, source.Replace, source.MulPercent);
        return clone;
    }
}
