using Veyra.Config;

namespace Veyra.World.Combat;

/// <summary>Attributes of a weapon, which the server calculates from its parts. Read directly from the weapon's record.</summary>
public sealed class WeaponAttributeComp(WeaponData? data)
{
    public bool TryGetAttrib(ConfigEnum.WeaponPropertyType type,
        [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out RemoteWeaponAppendixEnhanceData? attrib)
    {
        attrib = null;
        return data?.EnhanceDataDict.TryGetValue((int)type, out attrib) == true;
    }

    /// <summary>Returns the value of an attribute, or <paramref name="otherwise"/> if the weapon doesn't have it.</summary>
    public float GetValue(ConfigEnum.WeaponPropertyType type, float otherwise = 0) =>
        !TryGetAttrib(type, out var attrib) ? otherwise
        : attrib.Replace != 0 && type != ConfigEnum.WeaponPropertyType.AttackSpeed ? attrib.Replace
        : attrib.Base * (1 + attrib.Percent / 100);
}
