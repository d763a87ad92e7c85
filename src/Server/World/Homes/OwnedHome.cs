using System.Collections.Immutable;

namespace Veyra.Server.World;

/// <summary>A home that a player owns, with the finds on its shelves.</summary>
/// <param name="House">Row of the table House.</param>
sealed record OwnedHome(int House)
{
    public ImmutableArray<PlacedFind> Finds { get; init; } = [];

    internal PlacedFind? FindAt(int place) => Finds.FirstOrDefault(find => find.Place == place);
}
