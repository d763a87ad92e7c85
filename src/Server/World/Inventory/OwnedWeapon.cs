using System.Collections.Immutable;

namespace Veyra.Server.World;

/// <summary>A weapon that somebody owns. What else is known of it follows from the tables.</summary>
/// <param name="Kind">The row of the table Weapon.</param>
sealed record OwnedWeapon(int Kind)
{
    /// <summary>What is mounted on it, by the place on the gun.</summary>
    public ImmutableArray<GunPart> Parts { get; init; } = [];

    /// <summary>The item with which it is loaded, or 0 for what it comes with.</summary>
    public int Round { get; init; }

    /// <summary>How many rounds are in the magazine. Null if it is full.</summary>
    public double? Loaded { get; init; }

    /// <summary>How much it can still stand. Null if it is new.</summary>
    public double? Endurance { get; init; }
}
