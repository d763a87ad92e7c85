using System.Runtime.InteropServices;

namespace City.Scene;

/// <summary>Measures the heights of the ground and of the sea's bottom for the server, which doesn't load solids.</summary>
static class GroundHeights
{
    const float Step = 8;

    /// <summary>Returns the grid: its half length and its step in metres, then the heights in centimetres, row after row.</summary>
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
