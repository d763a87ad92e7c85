using Veyra.Config;

namespace Veyra.World.Combat;

/// The numbers of a weapon, worked out by the server from its parts. They lie in the weapon's record, so they are always the latest.
public sealed class WeaponAttributeComp(WeaponData? data)
{
    public bool TryGetAttrib(ConfigEnum.WeaponPropertyType type, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out RemoteWeaponAppendixEnhanceData? attrib)
    {
        attrib = null;
        return data?.EnhanceDataDict.TryGetValue((int)type, out attrib) == true;
    }

    /// What a weapon lacks has the value that is given here.
    public float GetValue(ConfigEnum.WeaponPropertyType type, float otherwise = 0) =>
        !TryGetAttrib(type, out var attrib) ? otherwise
        : attrib.Replace != 0 && type != ConfigEnum.WeaponPropertyType.AttackSpeed ? attrib.Replace
        : attrib.Base * (1 + attrib.Percent / 100);
}
