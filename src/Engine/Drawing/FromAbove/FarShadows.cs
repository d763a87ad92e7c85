using System.Runtime.CompilerServices;

namespace Engine.Drawing;

/// <summary>
/// Calculates how high the shadows of houses reach at each metre of the city. Works line by line away from the sun: a shadow is as high as
/// on the line before or as the roof there, minus the height that the light falls between two lines.
/// </summary>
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

    /// <summary>Heights of the shadows in units of MapFromAbove, row by row along x.</summary>
    internal byte[] Heights { get; }

    internal bool AreCast => line == size;

    /// <summary>Returns whether the sun is still at about the position for which the shadows were calculated.</summary>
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
        // Lines run across the axis that is closer to the sun's direction.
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
            // Diagonal rays move on by whole texels, so that no texel is reached by two rays.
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
