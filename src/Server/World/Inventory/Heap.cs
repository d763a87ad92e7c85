using System.Collections.Immutable;

namespace Veyra.Server.World;

/// <summary>Things of one kind that lie together.</summary>
/// <param name="Item">The row of the table Item.</param>
/// <param name="Count">How many they are: one at least.</param>
sealed record Heap(int Item, int Count = 1)
{
    /// <summary>What is known of these things, and not of others of their kind.</summary>
    public ImmutableArray<Trait> Traits { get; init; } = [];

    internal double? Find(int trait)
    {
        foreach (var own in Traits)
            if (own.Key == trait)
                return own.Value;
        return null;
    }
}
