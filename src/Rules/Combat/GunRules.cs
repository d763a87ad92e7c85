using BulletType = Veyra.Config.ConfigEnum.BulletType;

namespace Veyra.Rules.Combat;

/// <summary>Rules for reloading, damage and parts of guns.</summary>
public static class GunRules
{
    /// <summary>Maximum number of rounds in a burst of a person of the city, who reloads when the magazine has fewer.</summary>
    public const int LongestBurst = 5;

    /// <summary>Returns the time in seconds to reload a gun. Attachments make it faster by a percentage.</summary>
    /// <param name="gun">A row of the table Gun. Its first digit is the kind of gun.</param>
    public static float ReloadTime(int gun, float fasterByPercent) =>
        ((gun / 10000) switch { 1 => 1.5f, 3 => 2.5f, 4 => 2.8f, 5 => 1.8f, _ => 2 }) / Math.Max(1 + fasterByPercent / 100, 0.1f);

    /// <summary>
    /// Returns the damage of a bullet at this distance in metres. It decreases from the full damage to the least share at the end of the
    /// range.
    /// </summary>
    public static float DamageAt(float distance, float damage, float fullWithin, float range, float leastShare)
    {
        var share = Math.Clamp((distance - fullWithin) / Math.Max(range - fullWithin, 1), 0, 1);
        return damage * float.Lerp(1, leastShare, share);
    }

    /// <summary>Returns whether ammunition of this type is unlimited. All other types are taken from the backpack.</summary>
    public static bool IsEndless(BulletType rounds) => rounds is BulletType.NormalBullet or BulletType.InstantaneousBullet;

    /// <summary>Returns whether a part can't be removed from a gun, such as the scope of a long rifle.</summary>
    public static bool IsFixed(Gun? gun, Dictionary<int, AppendixTemplate> templates, int part) =>
        templates.GetValueOrDefault(gun?.appendixTemplateId ?? 0)?.scope.Contains(part) == true;
}
