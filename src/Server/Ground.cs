using System.Runtime.InteropServices;

namespace Veyra.Server;

/// How high the city's ground lies, and the bottom of the sea, at the corners of a grid. The builder has measured it.
sealed class Ground
{
    readonly float edge, step;
    readonly int count;
    readonly short[] centimetres = [];

    /// Two numbers, the grid's half length and its step in metres, and then row after row. Without any nothing is known.
    internal Ground(ReadOnlySpan<byte> file)
    {
        const int head = 2 * sizeof(float);
        if (file.IsEmpty)
            return;
        (edge, step) = (MemoryMarshal.Read<float>(file), MemoryMarshal.Read<float>(file[sizeof(float)..]));
        centimetres = MemoryMarshal.Cast<byte, short>(file[head..]).ToArray();
        count = (int)MathF.Sqrt(centimetres.Length);
    }

    /// Between which heights it lies round a place.
    internal (float Lowest, float Highest)? Around(Vector3 place)
    {
        var (x, z) = ((place.X + edge) / step, (place.Z + edge) / step);
        if (!(x >= 0 && z >= 0 && x < count - 1 && z < count - 1))
            return null;
        var corner = (int)z * count + (int)x;
        ReadOnlySpan<short> corners = [centimetres[corner], centimetres[corner + 1], centimetres[corner + count], centimetres[corner + count + 1]];
        var (lowest, highest) = (corners[0], corners[0]);
        foreach (var height in corners)
            (lowest, highest) = (Math.Min(lowest, height), Math.Max(highest, height));
        return (lowest / 100f, highest / 100f);
    }
}
