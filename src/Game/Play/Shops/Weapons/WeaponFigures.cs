using Veyra.Config;
using Weapon = Veyra.Config.Weapon;
using static Veyra.Config.ConfigEnum.WeaponPropertyType;

namespace Veyra.Play.Shops;

/// <summary>Calculates the properties of a weapon relative to the best one, from 0 to 1.</summary>
static class WeaponFigures
{
    /// <summary>The properties that are shown, with their names and the highest value of any weapon.</summary>
    static readonly (ConfigEnum.WeaponPropertyType Property, string Name, float Most)[] shown =
        [(AttackDamage, "#伤害", 70), (AttackSpeed, "#射速", 14), (BulletVolume, "#弹匣", 40)];

    internal static int Count => shown.Length;

    internal static Weapon? RowOf(int item) => ConfigLoader.WeaponMap.Values.FirstOrDefault(row => row.itemId == item);

    internal static IEnumerable<(string Name, float Value)> Of(int item) => RowOf(item) is not { } weapon ? []
        : shown.Select(one => (one.Name, Value: Math.Min(ValueOf(weapon, one.Property) / one.Most, 1))).Where(static one => one.Value > 0);

    /// <summary>Returns the IDs of the ammunition that fits a weapon.</summary>
    internal static List<int> AmmoOf(int item) => ConfigLoader.GunMap.GetValueOrDefault(RowOf(item)?.id ?? 0)?.bulletId ?? [];

    /// <summary>Returns whether the weapon's ordinary rounds are unlimited.</summary>
    internal static bool IsEndless(int item) =>
        ConfigLoader.GunMap.GetValueOrDefault(RowOf(item)?.id ?? 0) is { } gun && GunRules.IsEndless(gun.bulletType);

    /// <summary>Returns the number of rounds in a full magazine, or 0 if the weapon doesn't fire.</summary>
    internal static int Rounds(int item) => RowOf(item) is { } weapon ? (int)ValueOf(weapon, BulletVolume) : 0;

    static float ValueOf(Weapon weapon, ConfigEnum.WeaponPropertyType property)
    {
        if (!ConfigLoader.GunMap.TryGetValue(weapon.id, out var gun)
            || !ConfigLoader.GunAppendixMap.TryGetValue(gun.defaultAppendixId, out var body))
            return 0;
        foreach (var (function, value) in body.function)
            if (ConfigLoader.WeaponAppendixFuncMap.GetValueOrDefault(function)?.effectType == property)
                return value;
        return 0;
    }
}
