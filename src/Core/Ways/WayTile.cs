using System.Numerics;

namespace Core.Ways;

/// The ground of a square cut into areas, without what stands on it for a while.
sealed class WayTile
{
    internal const ushort None = ushort.MaxValue;

    /// Centimetres by which the ground of one area may differ: less than a kerb.
    const int Evenness = 5;

    readonly ushort[] areaOf = new ushort[WayGround.Cells * WayGround.Cells];

    internal WayTile(WayGround ground, IEnumerable<Outline> blocked)
    {
        Column = ground.Column;
        Row = ground.Row;
        var heights = ground.Heights;
        foreach (var outline in blocked)
            Close(ref heights, ground, outline);
        Areas = Cut(heights);
    }

    internal int Column { get; }

    internal int Row { get; }

    internal WayArea[] Areas { get; }

    /// The number of the area at a cell, or None.
    internal ushort At(int x, int z) => areaOf[z * WayGround.Cells + x];

    static void Close(ref short[] heights, WayGround ground, Outline outline)
    {
        if (heights == ground.Heights)
            heights = [.. heights];
        var (min, max) = outline.Bounds;
        var low = (min - ground.Corner - new Vector2(WayGround.Room)) * WayGround.CellsPerMetre;
        var high = (max - ground.Corner + new Vector2(WayGround.Room)) * WayGround.CellsPerMetre;
        for (var z = Math.Max((int)low.Y, 0); z < Math.Min(high.Y, WayGround.Cells); z++)
            for (var x = Math.Max((int)low.X, 0); x < Math.Min(high.X, WayGround.Cells); x++)
                if (outline.DistanceTo(ground.Corner + new Vector2(x + 0.5f, z + 0.5f) / WayGround.CellsPerMetre) < WayGround.Room)
                    heights[z * WayGround.Cells + x] = WayGround.Closed;
    }

    /// From each cell that is still free as far to the right as it goes, and then as far up as the whole width goes.
    WayArea[] Cut(short[] heights)
    {
        var areas = new List<WayArea>();
        const int cells = WayGround.Cells;
        Array.Fill(areaOf, None);
        for (var start = 0; start < heights.Length; start++)
        {
            if (!IsFree(start, heights[start]))
                continue;
            var (x, z, height) = (start % cells, start / cells, heights[start]);
            var (right, top) = (x + 1, z + 1);
            while (right < cells && IsFree(z * cells + right, height))
                right++;
            while (top < cells && IsRowFree(top))
                top++;
            for (var row = z; row < top; row++)
                areaOf.AsSpan(row * cells + x, right - x).Fill((ushort)areas.Count);
            areas.Add(new WayArea((short)x, (short)z, (short)right, (short)top, height));

            bool IsRowFree(int row)
            {
                for (var at = x; at < right; at++)
                    if (!IsFree(row * cells + at, height))
                        return false;
                return true;
            }
        }
        return [.. areas];

        bool IsFree(int cell, short height) => areaOf[cell] == None && heights[cell] != WayGround.Closed
            && Math.Abs(heights[cell] - height) <= Evenness;
    }
}
