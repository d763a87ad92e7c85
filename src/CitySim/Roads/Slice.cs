namespace CitySim.Roads;

/// <summary>The range of a shared array that belongs to one path.</summary>
readonly record struct Slice(int Start, int Count)
{
    internal ReadOnlySpan<T> Of<T>(T[] all) => all.AsSpan(Start, Count);

    internal Slice MovedBy(int count) => new(Start + count, Count);
}
