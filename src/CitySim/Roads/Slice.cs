namespace CitySim.Roads;

/// The part of a long list that belongs to one path.
readonly record struct Slice(int Start, int Count)
{
    internal ReadOnlySpan<T> Of<T>(T[] all) => all.AsSpan(Start, Count);

    internal Slice MovedBy(int count) => new(Start + count, Count);
}
