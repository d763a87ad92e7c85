using System.Numerics;

namespace Core;

/// <summary>A smooth curve through points.</summary>
public sealed class Spline(Vector3[] points)
{
    /// <summary>Returns a point on the curve. <paramref name="share"/> is 0 at the first point and 1 at the last.</summary>
    public Vector3 At(float share)
    {
        if (points.Length < 2)
            return points.Length == 0 ? Vector3.Zero : points[0];
        var place = Math.Clamp(share, 0, 1) * (points.Length - 1);
        var from = Math.Min((int)place, points.Length - 2);
        var (a, b, t) = (points[from], points[from + 1], place - from);
        var before = from > 0 ? points[from - 1] : a * 2 - b;
        var after = from + 2 < points.Length ? points[from + 2] : b * 2 - a;
        return a + 0.5f * t * (b - before + t * (2 * before - 5 * a + 4 * b - after + t * (3 * (a - b) + after - before)));
    }
}
