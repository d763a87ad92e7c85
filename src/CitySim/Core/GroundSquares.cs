using System.Runtime.InteropServices;

namespace CitySim.Core;

/// Things by the squares of the ground on which they are, for the many who look around.
sealed class GroundSquares<T>(float side)
{
    /// Squares share drawers, by their last bits in both directions: neighbours never do.
    const int Bits = 6, Drawers = 1 << Bits;

    readonly List<(int Drawer, T Thing)> all = [];
    readonly int[] ends = new int[Drawers * Drawers];
    T[] sorted = [];

    internal void Clear() => all.Clear();

    internal void Add(Vector3 place, in T thing) => all.Add((DrawerOf(SquareOf(place.X), SquareOf(place.Z)), thing));

    /// By counting: first how many lie in each drawer, then each at its place.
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

    internal int SquareOf(float place) => (int)MathF.Floor(place / side);

    /// With whatever lies in squares far away that share its drawer.
    internal ReadOnlySpan<T> In(int x, int z)
    {
        var drawer = DrawerOf(x, z);
        return sorted.AsSpan((drawer == 0 ? 0 : ends[drawer - 1])..ends[drawer]);
    }

    static int DrawerOf(int x, int z) => x & Drawers - 1 | (z & Drawers - 1) << Bits;
}
