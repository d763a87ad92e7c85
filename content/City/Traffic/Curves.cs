namespace City.Traffic;

/// Ways that a car can follow.
static class Curves
{
    const int Steps = 6;

    /// Through the points, with round corners. A corner's radius stands at its own place; ends have none.
    internal static List<Vector2> Round(params ReadOnlySpan<(Vector2 Place, float Radius)> corners)
    {
        var points = new List<Vector2> { corners[0].Place };
        for (var i = 1; i < corners.Length - 1; i++)
        {
            var (corner, radius) = corners[i];
            var from = Vector2.Normalize(corners[i - 1].Place - corner);
            var to = Vector2.Normalize(corners[i + 1].Place - corner);
            var half = MathF.Acos(Math.Clamp(Vector2.Dot(from, to), -1, 1)) / 2;
            var middle = corner + Vector2.Normalize(from + to) * (radius / MathF.Sin(half));
            var (start, end) = (from * (radius / MathF.Tan(half)) + corner - middle, to * (radius / MathF.Tan(half)) + corner - middle);
            var turn = MathF.PI - 2 * half;
            for (var step = 0; step <= Steps; step++)
            {
                var t = (float)step / Steps;
                points.Add(middle + (start * MathF.Sin((1 - t) * turn) + end * MathF.Sin(t * turn)) / MathF.Sin(turn));
            }
        }
        points.Add(corners[^1].Place);
        return points;
    }

    /// Gently aside while one drives on, so that one looks ahead at both ends.
    internal static IEnumerable<Vector2> Aside(Vector2 from, Vector2 to, Vector2 ahead)
    {
        var along = ahead * Vector2.Dot(to - from, ahead);
        var aside = to - from - along;
        for (var step = 0; step <= Steps; step++)
        {
            var t = (float)step / Steps;
            yield return from + along * t + aside * (t * t * (3 - 2 * t));
        }
    }
}
