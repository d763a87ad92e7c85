using System.Numerics;

namespace Core.Ways;

/// <summary>An area on the ground: a convex polygon in any winding order or a single point, enlarged by a radius in metres.</summary>
public readonly record struct Outline(Vector2[] Corners, float Radius = 0)
{
    public (Vector2 Min, Vector2 Max) Bounds =>
        (Corners.Aggregate(Vector2.Min) - new Vector2(Radius), Corners.Aggregate(Vector2.Max) + new Vector2(Radius));

    /// <summary>Returns the distance in metres from a place to the area, or 0 inside it.</summary>
    public float DistanceTo(Vector2 place)
    {
        var nearest = float.MaxValue;
        var isLeft = false;
        var isRight = false;
        var from = Corners[^1];
        foreach (var to in Corners)
        {
            var along = to - from;
            var away = place - from;
            var side = along.X * away.Y - along.Y * away.X;
            isLeft = isLeft || side > 0;
            isRight = isRight || side < 0;
            var share = along == default ? 0 : Math.Clamp(Vector2.Dot(away, along) / along.LengthSquared(), 0, 1);
            nearest = Math.Min(nearest, Vector2.DistanceSquared(place, from + along * share));
            from = to;
        }
        var isWithin = Corners.Length > 2 && !(isLeft && isRight);
        return isWithin ? 0 : Math.Max(MathF.Sqrt(nearest) - Radius, 0);
    }
}
