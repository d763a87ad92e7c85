using System.Numerics;

namespace Core;

/// <summary>Gradient noise on a plane with values from 0 to 1. The same coordinates always give the same value.</summary>
public static class GradientNoise
{
    public static float At(float x, float y)
    {
        var left = MathF.Floor(x);
        var low = MathF.Floor(y);
        var (dx, dy) = (x - left, y - low);
        var (column, row) = ((int)left, (int)low);
        var (u, v) = (Fade(dx), Fade(dy));
        var below = float.Lerp(Slope(column, row, dx, dy), Slope(column + 1, row, dx - 1, dy), u);
        var above = float.Lerp(Slope(column, row + 1, dx, dy - 1), Slope(column + 1, row + 1, dx - 1, dy - 1), u);
        return Math.Clamp(0.5f + float.Lerp(below, above, v) * 0.7f, 0, 1);
    }

    static float Fade(float t) => t * t * t * (t * (t * 6 - 15) + 10);

    /// <summary>Returns the contribution of one grid corner, which has a random slope.</summary>
    static float Slope(int column, int row, float dx, float dy)
    {
        var hash = (uint)column * 0x9E3779B1 ^ (uint)row * 0x85EBCA77;
        hash = (hash ^ hash >> 15) * 0x2C1B3C6D;
        var (sin, cos) = MathF.SinCos((hash >> 8) * (MathF.Tau / (1 << 24)));
        return Vector2.Dot(new Vector2(cos, sin), new Vector2(dx, dy));
    }
}
