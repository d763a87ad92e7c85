namespace Veyra.World.Cameras;

/// <summary>The player's weapon, as far as the cameras need it. The default value stands for empty hands.</summary>
public readonly record struct FilmedWeapon
{
    /// <summary>True for guns.</summary>
    public bool IsRanged { get; init; }

    /// <summary>True while the player uses the weapon or holds it ready.</summary>
    public bool IsInUse { get; init; }

    public bool IsAiming { get; init; }

    /// <summary>True while the player looks through the sight.</summary>
    public bool IsDownSights { get; init; }

    /// <summary>Type of the sight in the weapon's attributes; 0 for none.</summary>
    public int Sight { get; init; }

    /// <summary>Row of the sight in the table Ads; 0 if the player can't look through it.</summary>
    public int AdsId { get; init; }
}
