using System.Collections.Immutable;

namespace Veyra.Server.World;

/// <summary>A home that somebody owns, with the finds that stand on its shelves.</summary>
/// <param name="House">The row of the table House.</param>
sealed record OwnedHome(int House)
{
    public ImmutableArray<PlacedFind> Finds { get; init; } = [];

    internal PlacedFind? FindAt(int place) => Finds.FirstOrDefault(find => find.Place == place);
}
