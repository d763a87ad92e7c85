using System.Runtime.InteropServices;

namespace Veyra.Server;

/// <summary>The height of the city's ground, and of the sea bed, on a regular grid that the builder has measured.</summary>
sealed class Ground
{
    readonly float edge, step;
    readonly int count;
    readonly short[] centimetres = [];

    /// <summary>
    /// Reads the grid: half its length and its step in metres as two floats, then its heights row by row. The file may be empty; then no
    /// height is known.
    /// </summary>
    internal Ground(ReadOnlySpan<byte> file)
    {
        const int head = 2 * sizeof(float);
        if (file.IsEmpty)
            return;
        (edge, step) = (MemoryMarshal.Read<float>(file), MemoryMarshal.Read<float>(file[sizeof(float)..]));
        centimetres = MemoryMarshal.Cast<byte, short>(file[head..]).ToArray();
        count = (int)MathF.Sqrt(centimetres.Length);
    }

    /// <summary>
    /// Returns the lowest and the highest corner of the grid cell at this place, and of all cells within <paramref name="metres"/> to each
    /// side. In metres; null outside of the grid.
    /// </summary>
    internal (float Lowest, float Highest)? Around(Vector3 place, float metres = 0)
    {
        var (x, z) = ((place.X + edge) / step, (place.Z + edge) / step);
        if (!(x >= 0 && z >= 0 && x < count - 1 && z < count - 1))
            return null;
        var more = (int)MathF.Ceiling(metres / step);
        var (left, right) = (Math.Max((int)x - more, 0), Math.Min((int)x + 1 + more, count - 1));
        var (lowest, highest) = (short.MaxValue, short.MinValue);
        for (var row = Math.Max((int)z - more, 0); row <= Math.Min((int)z + 1 + more, count - 1); row++)
            foreach (var height in centimetres.AsSpan(row * count + left, right - left + 1))
                (lowest, highest) = (Math.Min(lowest, height), Math.Max(highest, height));
        return (lowest / 100f, highest / 100f);
    }
}
