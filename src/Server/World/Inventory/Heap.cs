using System.Collections.Immutable;

namespace Veyra.Server.World;

/// <summary>A number of equal things in one cell.</summary>
/// <param name="Item">Row of the table Item.</param>
/// <param name="Count">Number of things, at least 1.</param>
sealed record Heap(int Item, int Count = 1)
{
    /// <summary>Properties of these things that others of the same kind don't have.</summary>
    public ImmutableArray<Trait> Traits { get; init; } = [];

    internal double? Find(int trait)
    {
        foreach (var own in Traits)
            if (own.Key == trait)
                return own.Value;
        return null;
    }
}
