namespace Veyra.Rules.Combat;

/// <summary>Numbers of the weapon attributes that aren't in the tables.</summary>
public static class WeaponAttributes
{
    /// <summary>Capacity of the magazine.</summary>
    public const int Capacity = 190;

    /// <summary>Number of rounds in the magazine.</summary>
    public const int Loaded = 191;

    /// <summary>Item id of the loaded rounds.</summary>
    public const int Round = 192;

    /// <summary>Type of the loaded rounds, a BulletType.</summary>
    public const int RoundKind = 203;

    /// <summary>Greatest durability.</summary>
    public const int Endurance = 193;

    /// <summary>Remaining durability.</summary>
    public const int EnduranceLeft = 194;
}
