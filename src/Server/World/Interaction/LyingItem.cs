using System.Collections.Immutable;

namespace Veyra.Server.World;

/// <summary>An item on the ground. Turn is in degrees, GoneAt the Unix time in milliseconds at which it disappears.</summary>
sealed record LyingItem(int Item, Vector3 Place, float Turn, long GoneAt)
{
    /// <summary>Properties of this item that others of the same kind don't have.</summary>
    public ImmutableArray<Trait> Traits { get; init; } = [];

    /// <summary>True for an item outside of the city, which goes back to the role that has dropped it.</summary>
    public bool Returns { get; init; }
}
