using System.Runtime.CompilerServices;

namespace Engine.Drawing;

/// How high the shadows of houses reach over each metre of the city. They are cast line by line away from the sun: a
/// shadow is as high as it was one line before, or as the roof there, less what the light has fallen since.
sealed class FarShadows
{
    readonly float[] roofs;
    readonly int size;
    readonly float unitsPerMetre;
    float[] reach, before;
    Vector3 sun;
    int line;

    internal FarShadows(float[] roofs, int size, float unitsPerMetre)
    {
        (this.roofs, this.size, this.unitsPerMetre) = (roofs, size, unitsPerMetre);
        (reach, before) = (new float[size], new float[size]);
        line = size;
        Heights = new byte[size * size];
    }

    /// In units, x first.
    internal byte[] Heights { get; }

    internal bool AreCast => line == size;

    /// Whether the sun still stands where it did, or nearly so.
    internal bool Fit(Vector3 now) => Vector3.Dot(now, sun) > 0.9995f;

    internal void Begin(Vector3 from)
    {
        sun = from;
        line = 0;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    internal void Cast(int lines)
    {
        var flat = new Vector2(sun.X, sun.Z);
        var length = MathF.Max(flat.Length(), 1e-3f);
        // Lines lie across the axis that points more to the sun.
        var isAlongZ = MathF.Abs(flat.Y) >= MathF.Abs(flat.X);
        var (ahead, aside) = isAlongZ ? (flat.Y, flat.X) : (flat.X, flat.Y);
        var (toLine, toNext) = isAlongZ ? (size, 1) : (1, size);
        var towards = ahead < 0 ? -1 : 1;
        var slope = aside / MathF.Max(MathF.Abs(ahead), 1e-3f);
        var fall = MathF.Max(sun.Y, 0.05f) / length * MathF.Sqrt(1 + slope * slope);
        for (var end = Math.Min(line + lines, size); line < end; line++)
        {
            (reach, before) = (before, reach);
            var start = (towards < 0 ? line : size - 1 - line) * toLine;
            // Rays that go askew pass from texel to texel, and no texel is met by two.
            var shift = (int)MathF.Round(line * slope) - (int)MathF.Round((line - 1) * slope);
            var isEdge = line == 0 || line == size - 1;
            for (var i = 0; i < size; i++)
            {
                var from = i + shift;
                var high = line == 0 || (uint)from >= size ? 0
                    : MathF.Max(MathF.Max(before[from], roofs[start + towards * toLine + from * toNext]) - fall, 0);
                reach[i] = high;
                Heights[start + i * toNext] = isEdge || i == 0 || i == size - 1 ? (byte)0
                    : (byte)MathF.Min(high * unitsPerMetre, 255);
            }
        }
    }
}
