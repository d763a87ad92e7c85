using BulletType = Veyra.Config.ConfigEnum.BulletType;

namespace Veyra.Rules.Combat;

/// <summary>What guns do.</summary>
public static class GunRules
{
    /// <summary>Returns the seconds that a change of the magazine takes. Attachments make it faster by so many percent.</summary>
    /// <param name="gun">A row of the table Gun. Its number begins with the kind of gun.</param>
    public static float ReloadTime(int gun, float fasterByPercent) =>
        ((gun / 10000) switch { 1 => 1.5f, 3 => 2.5f, 4 => 2.8f, 5 => 1.8f, _ => 2 }) / Math.Max(1 + fasterByPercent / 100, 0.1f);

    /// <summary>Returns what a bullet does after so many metres: the full damage first, and from there on less, down to the least share of
    /// it at the end of the range.</summary>
    public static float DamageAt(float distance, float damage, float fullWithin, float range, float leastShare)
    {
        var share = Math.Clamp((distance - fullWithin) / Math.Max(range - fullWithin, 1), 0, 1);
        return damage * float.Lerp(1, leastShare, share);
    }

    /// <summary>Tells whether rounds of this kind never run out. All others lie in the bag.</summary>
    public static bool IsEndless(BulletType rounds) => rounds is BulletType.NormalBullet or BulletType.InstantaneousBullet;

    /// <summary>Tells whether a gun can't do without a part, as a long rifle can't do without its scope.</summary>
    public static bool IsFixed(Gun? gun, Dictionary<int, AppendixTemplate> templates, int part) =>
        templates.GetValueOrDefault(gun?.appendixTemplateId ?? 0)?.scope.Contains(part) == true;
}
