using System.Collections.Immutable;

namespace Veyra.Server.World;

/// <summary>A weapon of a player. All other properties follow from the tables.</summary>
/// <param name="Kind">Row of the table Weapon.</param>
sealed record OwnedWeapon(int Kind)
{
    /// <summary>Accessories that are mounted on the gun.</summary>
    public ImmutableArray<GunPart> Parts { get; init; } = [];

    /// <summary>Item number of the rounds, or 0 for those that come with the weapon.</summary>
    public int Round { get; init; }

    /// <summary>Number of rounds in the magazine. Null if it is full.</summary>
    public double? Loaded { get; init; }

    /// <summary>Remaining endurance. Null if the weapon is new.</summary>
    public double? Endurance { get; init; }
}
