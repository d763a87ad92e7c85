using System.Runtime.InteropServices;

namespace CitySim.Core;

/// <summary>Sorts things by squares on the ground, so that those near a place are found quickly.</summary>
sealed class GroundSquares<T>(float side)
{
    /// <summary>
    /// Number of low bits of a square's coordinates that choose its bucket. Distant squares may share a bucket, neighbours never do.
    /// </summary>
    const int Bits = 6;

    /// <summary>Number of buckets in each direction.</summary>
    const int Drawers = 1 << Bits;

    readonly List<(int Drawer, T Thing)> all = [];
    readonly int[] ends = new int[Drawers * Drawers];
    T[] sorted = [];

    internal void Clear() => all.Clear();

    internal void Add(Vector3 place, in T thing) => all.Add((DrawerOf(SquareOf(place.X), SquareOf(place.Z)), thing));

    /// <summary>Sorts the things into their buckets with a counting sort. Call it after the last Add and before Around.</summary>
    internal void Sort()
    {
        Array.Clear(ends);
        foreach (ref readonly var entry in CollectionsMarshal.AsSpan(all))
            ends[entry.Drawer]++;
        if (sorted.Length < all.Count)
            sorted = new T[all.Count * 2];
        var start = 0;
        for (var drawer = 0; drawer < ends.Length; drawer++)
            (ends[drawer], start) = (start, start + ends[drawer]);
        foreach (ref readonly var entry in CollectionsMarshal.AsSpan(all))
            sorted[ends[entry.Drawer]++] = entry.Thing;
    }

    /// <summary>
    /// Returns all things within this many metres in each direction. The result also contains farther ones, which the caller has to filter
    /// out.
    /// </summary>
    internal Nearby Around(Vector3 place, float reach) => new(this, place, reach);

    int SquareOf(float place) => (int)MathF.Floor(place / side);

    ReadOnlySpan<T> In(int x, int z)
    {
        var drawer = DrawerOf(x, z);
        return sorted.AsSpan((drawer == 0 ? 0 : ends[drawer - 1])..ends[drawer]);
    }

    static int DrawerOf(int x, int z) => x & Drawers - 1 | (z & Drawers - 1) << Bits;

    internal ref struct Nearby
    {
        readonly GroundSquares<T> squares;
        readonly int left, right, far;
        ReadOnlySpan<T> things = default;
        int x, z, at = -1;

        internal Nearby(GroundSquares<T> squares, Vector3 place, float reach)
        {
            this.squares = squares;
            left = squares.SquareOf(place.X - reach);
            right = squares.SquareOf(place.X + reach);
            far = squares.SquareOf(place.Z + reach);
            (x, z) = (left - 1, squares.SquareOf(place.Z - reach));
        }

        public readonly ref readonly T Current => ref things[at];

        public readonly Nearby GetEnumerator() => this;

        public bool MoveNext()
        {
            while (++at >= things.Length)
            {
                if (++x > right)
                    (x, z) = (left, z + 1);
                if (z > far)
                    return false;
                things = squares.In(x, z);
                at = -1;
            }
            return true;
        }
    }
}
