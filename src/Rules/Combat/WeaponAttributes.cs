namespace Veyra.Rules.Combat;

/// <summary>The numbers of the attributes that a weapon has beside those in the tables.</summary>
public static class WeaponAttributes
{
    /// <summary>The rounds that the magazine holds, those that are in it, their item, and their kind (a BulletType).</summary>
    public const int Capacity = 190, Loaded = 191, Round = 192, RoundKind = 203;

    /// <summary>How much wear the weapon bears, and how much of that is left.</summary>
    public const int Endurance = 193, EnduranceLeft = 194;
}
