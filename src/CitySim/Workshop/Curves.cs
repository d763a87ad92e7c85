namespace CitySim.Workshop;

/// <summary>Creates curves that cars can follow.</summary>
public static class Curves
{
    const int Steps = 6;

    /// <summary>
    /// Returns a line through the points with rounded corners. The radius of a corner belongs to its own point and is ignored for both
    /// ends.
    /// </summary>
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

    /// <summary>Returns a curve from one line into another: round where they meet, or an S-curve if both lead the same way.</summary>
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

    /// <summary>Returns the point where two lines cross. Each line is given by a point and a direction.</summary>
    public static Vector2 Meet(Vector2 a, Vector2 alongA, Vector2 b, Vector2 alongB) =>
        a + alongA * (Cross(b - a, alongB) / Cross(alongA, alongB));

    public static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>Returns an S-curve to a point further aside, with the direction <paramref name="ahead"/> at both ends.</summary>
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
