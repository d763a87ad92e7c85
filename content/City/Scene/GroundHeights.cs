using System.Runtime.InteropServices;

namespace City.Scene;

/// For the server, which knows no solids: how high the ground lies, and the bottom of the sea.
static class GroundHeights
{
    const float Step = 8;

    /// The grid's half length and its step in metres, then centimetres, row after row.
    internal static byte[] Measure(StreetPlan plan)
    {
        var edge = GroundSolids.EdgeOf(plan);
        var hills = new Hills(plan);
        var count = (int)(2 * edge / Step) + 1;
        var heights = new short[count * count];
        Parallel.For(0, heights.Length, i =>
        {
            var (x, z) = (i % count * Step - edge, i / count * Step - edge);
            heights[i] = (short)(100 * (z < plan.Shore ? Landscape.SeaLevel - GroundSolids.SeaDepth : MathF.Max(hills.HeightAt(x, z), 0)));
        });
        return [.. MemoryMarshal.AsBytes([edge, Step]), .. MemoryMarshal.AsBytes(heights.AsSpan())];
    }
}
