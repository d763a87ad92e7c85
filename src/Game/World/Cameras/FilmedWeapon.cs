namespace Veyra.World.Cameras;

/// What the player has in hand, as far as the camera cares. Empty hands are the default.
public readonly record struct FilmedWeapon
{
    /// It shoots.
    public bool IsRanged { get; init; }

    /// He fires or strikes, or is ready to.
    public bool IsInUse { get; init; }

    public bool IsAiming { get; init; }

    /// He looks through its sights.
    public bool IsDownSights { get; init; }

    /// The kind of sight as the weapon's attributes number them; 0 for none.
    public int Sight { get; init; }

    /// The sight's row in the table Ads; 0 when it can't be looked through.
    public int AdsId { get; init; }
}
