namespace CitySim.Workshop;

/// Ways that a car can follow.
public static class Curves
{
    const int Steps = 6;

    /// Through the points, with round corners. A corner's radius stands at its own place; ends have none.
    public static List<Vector2> Round(params ReadOnlySpan<(Vector2 Place, float Radius)> corners)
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

    /// From one line into another: round where they meet, or gently over when both lead the same way.
    public static IEnumerable<Vector2> Turn(Vector2 from, Vector2 along, Vector2 to, Vector2 alongThere, bool isStraight)
    {
        const int steps = 8;
        var bend = isStraight ? (from + to) / 2 : Meet(from, along, to, alongThere);
        for (var i = 0; i <= steps; i++)
        {
            var t = (float)i / steps;
            yield return from * ((1 - t) * (1 - t)) + bend * (2 * t * (1 - t)) + to * (t * t);
        }
    }

    /// Where two lines cross, each given by a point and a direction.
    public static Vector2 Meet(Vector2 a, Vector2 alongA, Vector2 b, Vector2 alongB) =>
        a + alongA * (Cross(b - a, alongB) / Cross(alongA, alongB));

    public static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// Gently aside while one drives on, so that one looks ahead at both ends.
    public static IEnumerable<Vector2> Aside(Vector2 from, Vector2 to, Vector2 ahead)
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
