using System.Numerics;

namespace Veyra.Gameplay.Lib;

public static class UlongExtension
{
    /// Only this bit.
    public static readonly ulong[] BitMasks = [.. Enumerable.Range(0, 64).Select(static bit => 1ul << bit)];

    /// This bit and all below it.
    public static readonly ulong[] LowMasks = [.. Enumerable.Range(0, 64).Select(static bit => ulong.MaxValue >> 63 - bit)];

    /// The highest bit that is set, if it is this one or a higher one; otherwise -1.
    public static int FirstNonZeroBitFrom(this ulong a, uint start) =>
        start > 63 || a < BitMasks[start] ? -1 : BitOperations.Log2(a);
}
