using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// The vehicle of a player in a match. Base describes the looks of the player's own car, Rent is the price of a rental car; each is null
/// for the other kind.
/// </summary>
sealed record Ride(int Kind, VehicleBaseInfo? Base = null, Cost? Rent = null)
{
    /// <summary>Colours of a rental car, as 0xRRGGBB.</summary>
    internal IEnumerable<int> Colors { get; init; } = [];
}
