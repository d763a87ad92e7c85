using System.Numerics;

namespace Core.Ways;

/// What something covers of the ground: a convex outline in either direction round, or a single point, and so many metres round it.
public readonly record struct Outline(Vector2[] Corners, float Radius = 0)
{
    public (Vector2 Min, Vector2 Max) Bounds =>
        (Corners.Aggregate(Vector2.Min) - new Vector2(Radius), Corners.Aggregate(Vector2.Max) + new Vector2(Radius));

    /// Metres from a place to its edge, 0 within.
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
