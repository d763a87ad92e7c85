using System.Numerics;

namespace Core.Ways;

/// <summary>The ground of one square, divided into areas, without the places where obstacles stand.</summary>
sealed class WayTile
{
    internal const ushort None = ushort.MaxValue;

    /// <summary>Greatest height difference within an area in centimetres, less than a kerb.</summary>
    const int Evenness = 5;

    /// <summary>
    /// Side in cells of the blocks in which the area numbers are stored. Most blocks lie within one area, and equal ones share their
    /// storage.
    /// </summary>
    const int Side = 8;

    /// <summary>Number of blocks along a side of the tile.</summary>
    const int Squares = WayGround.Cells / Side;

    /// <summary>Position of each block's area numbers in <see cref="numbers"/>, counted in blocks.</summary>
    readonly ushort[] starts = new ushort[Squares * Squares];

    readonly ushort[] numbers;

    internal WayTile(WayGround ground, IEnumerable<Outline> blocked)
    {
        Column = ground.Column;
        Row = ground.Row;
        var heights = ground.Heights;
        foreach (var outline in blocked)
            Close(ref heights, ground, outline);
        var areaOf = new ushort[heights.Length];
        Areas = Cut(heights, areaOf);
        numbers = Pack(areaOf);
    }

    internal int Column { get; }

    internal int Row { get; }

    internal WayArea[] Areas { get; }

    /// <summary>Returns the number of the area at a cell, or <see cref="None"/>.</summary>
    internal ushort At(int x, int z) => numbers[starts[z / Side * Squares + x / Side] * Side * Side + z % Side * Side + x % Side];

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

    /// <summary>
    /// Divides the ground into rectangles: each starts at a free cell and extends as far as possible, first to the right, then upwards.
    /// </summary>
    static WayArea[] Cut(short[] heights, ushort[] areaOf)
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

    /// <summary>Stores the area numbers by blocks, fills <see cref="starts"/>, and returns the stored numbers.</summary>
    ushort[] Pack(ushort[] areaOf)
    {
        var packed = new List<ushort>();
        var even = new Dictionary<ushort, ushort>();
        Span<ushort> square = stackalloc ushort[Side * Side];
        for (var at = 0; at < starts.Length; at++)
        {
            var corner = at / Squares * Side * WayGround.Cells + at % Squares * Side;
            for (var row = 0; row < Side; row++)
                areaOf.AsSpan(corner + row * WayGround.Cells, Side).CopyTo(square[(row * Side)..]);
            var next = (ushort)(packed.Count / square.Length);
            var isEven = !square.ContainsAnyExcept(square[0]);
            if (isEven && !even.TryAdd(square[0], next))
                starts[at] = even[square[0]];
            else
            {
                starts[at] = next;
                packed.AddRange(square);
            }
        }
        return [.. packed];
    }
}
