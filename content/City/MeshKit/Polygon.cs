/*
 * Measures, tests, offsets, rounds and triangulates outlines given as points, where the last point
 * joins the first. The functions keep no state and leave their input unchanged. Inset and Shrink
 * both move sides: Inset keeps the number of points and doesn't look for sides that collapse,
 * while Shrink drops them and tells which are left. The sign of Cross decides on which side a
 * point lies, so Triangles depends on the counter-clockwise direction, whereas Contains works with
 * either.
 */
namespace City.MeshKit;

/// <summary>Functions for flat outlines. Their points run counter-clockwise, so that the inside lies to the left of each side.</summary>
static class Polygon
{
    internal static float Cross(Vector2 a, Vector2 b) => Curves.Cross(a, b);

    /// <summary>Returns the area of an outline; negative if it runs clockwise.</summary>
    internal static float Area(ReadOnlySpan<Vector2> points)
    {
        // Sums the cross products of neighbouring points, which is twice the area. A unit square
        // gives 0 + 1 + 1 + 0, so 1 after halving.
        var sum = 0f;
        for (var i = 0; i < points.Length; i++)
            sum += Cross(points[i], points[(i + 1) % points.Length]);
        return sum / 2;
    }

    /// <summary>
    /// Counts the sides that a ray towards high x crosses; an odd count means inside. A side counts
    /// only if its ends lie on different sides of the ray's height, which also keeps horizontal
    /// sides out of the division.
    /// </summary>
    internal static bool Contains(ReadOnlySpan<Vector2> points, Vector2 place)
    {
        var inside = false;
        for (int i = 0, j = points.Length - 1; i < points.Length; j = i++)
            if (points[i].Y > place.Y != points[j].Y > place.Y
                && place.X < (points[j].X - points[i].X) * (place.Y - points[i].Y) / (points[j].Y - points[i].Y) + points[i].X)
                inside = !inside;
        return inside;
    }

    /// <summary>
    /// Returns the mean of the corners, not the centre of the area, so closely spaced points pull
    /// it towards them.
    /// </summary>
    internal static Vector2 Middle(ReadOnlySpan<Vector2> points)
    {
        var sum = Vector2.Zero;
        foreach (var point in points)
            sum += point;
        return sum / points.Length;
    }

    internal static float DistanceTo(Vector2 from, Vector2 to, Vector2 place)
    {
        var along = to - from;
        // Clamping keeps the nearest point between the ends: for (0, 0) to (10, 0) and the place
        // (13, 4), t falls from 1.3 to 1 and the distance is 5. The lower bound of the divisor
        // covers equal ends.
        var t = Math.Clamp(Vector2.Dot(place - from, along) / MathF.Max(along.LengthSquared(), 1e-6f), 0, 1);
        return Vector2.Distance(place, from + along * t);
    }

    /// <summary>Moves every side inwards by the same amount. The result has as many points as the outline.</summary>
    internal static Vector2[] Inset(Vector2[] points, float amount) =>
        amount == 0 ? points : [.. Enumerable.Range(0, points.Length).Select(i =>
        {
            var before = Vector2.Normalize(points[i] - points[(i + points.Length - 1) % points.Length]);
            var after = Vector2.Normalize(points[(i + 1) % points.Length] - points[i]);
            // Adds the left normals of both sides. At a right angle this is (1, 1) with a squared
            // length of 2, so the corner moves by the amount along both axes. The bound of 0.5
            // below keeps very sharp corners from shooting far away. Neighbouring points must
            // differ.
            var inward = new Vector2(-before.Y - after.Y, before.X + after.X);
            return points[i] + inward * (amount * 2 / MathF.Max(inward.LengthSquared(), 0.5f));
        })];

    /// <summary>
    /// Moves each side inwards by its own amount, or outwards if the outline runs clockwise. Sides that collapse are left out; <paramref
    /// name="kept"/> has the indices of the others. Returns null if nothing remains.
    /// </summary>
    internal static Vector2[]? Shrink(List<(Vector2 From, Vector2 To, float By)> sides, out List<int> kept)
    {
        var left = sides.ToList();
        // The direction of the input is kept to recognize a result that has turned inside out, for
        // which null is returned.
        var isInside = Area([.. sides.Select(side => side.From)]) > 0;
        kept = [.. Enumerable.Range(0, sides.Count)];
        while (left.Count >= 3)
        {
            var points = new Vector2[left.Count];
            for (var i = 0; i < left.Count; i++)
            {
                var before = left[(i + left.Count - 1) % left.Count];
                var side = left[i];
                var alongBefore = Vector2.Normalize(before.To - before.From);
                var along = Vector2.Normalize(side.To - side.From);
                var startBefore = before.From + LeftOf(alongBefore) * before.By;
                var start = side.From + LeftOf(along) * side.By;
                // Nearly parallel sides have no usable meeting point, so the corner is the moved
                // start of this side.
                points[i] = MathF.Abs(Cross(alongBefore, along)) < 0.02f
                    ? start + along * Vector2.Dot(side.From - start, along)
                    : Curves.Meet(startBefore, alongBefore, start, along);
            }
            // Finds the shortest side under half a metre. Length is measured along the old
            // direction, so a side that has flipped counts as negative and goes first.
            var worst = -1;
            var shortest = 0.5f;
            for (var i = 0; i < left.Count; i++)
            {
                var length = Vector2.Dot(points[(i + 1) % left.Count] - points[i], Vector2.Normalize(left[i].To - left[i].From));
                if (length < shortest)
                {
                    worst = i;
                    shortest = length;
                }
            }
            if (worst < 0)
                return Area(points) > 0 == isInside ? points : null;
            // Only one side goes in each pass, because its neighbours then meet at a new corner,
            // which can make other sides long enough again. Both lists shrink together, so that
            // kept[i] still belongs to the side that starts at points[i].
            left.RemoveAt(worst);
            kept.RemoveAt(worst);
        }
        return null;
    }

    /// <summary>Replaces each corner by an arc, where the sides are long enough.</summary>
    internal static Vector2[] Round(Vector2[] points, float radius, int steps = 3)
    {
        var round = new List<Vector2>();
        for (var i = 0; i < points.Length; i++)
        {
            var before = points[(i + points.Length - 1) % points.Length];
            var at = points[i];
            var after = points[(i + 1) % points.Length];
            var back = Vector2.Normalize(before - at);
            var ahead = Vector2.Normalize(after - at);
            var halfAngle = MathF.Acos(Math.Clamp(Vector2.Dot(back, ahead), -1, 1)) / 2;
            // At a right angle the cut equals the radius. The limit of 45 % of the shorter side
            // keeps the arcs of adjacent corners apart: a radius of 2 on sides of 4 metres is cut
            // to 1.8.
            var cut = MathF.Min(radius / MathF.Tan(MathF.Max(halfAngle, 0.1f)),
                MathF.Min(Vector2.Distance(before, at), Vector2.Distance(at, after)) * 0.45f);
            // Above 1.45 radians, a full angle of about 166 degrees, the corner is almost straight
            // and stays a single point.
            if (halfAngle > 1.45f)
            {
                round.Add(at);
                continue;
            }
            for (var step = 0; step <= steps; step++)
            {
                var t = (float)step / steps;
                // A quadratic curve is close enough to an arc.
                round.Add(at + back * (cut * (1 - t) * (1 - t)) + ahead * (cut * t * t));
            }
        }
        return [.. round];
    }

    /// <summary>Divides an outline into triangles by cutting off ears. They run in the same direction as the outline.</summary>
    internal static List<(int A, int B, int C)> Triangles(ReadOnlySpan<Vector2> points)
    {
        // Returns indices into the outline, two triangles fewer than it has points; it needs at
        // least three. A square gives (3, 0, 1) and (1, 2, 3).
        var triangles = new List<(int, int, int)>();
        var left = Enumerable.Range(0, points.Length).ToList();
        while (left.Count > 3)
        {
            var ear = 0;
            while (ear < left.Count && !IsEar(points, left, ear))
                ear++;
            // If no ear is found, ear equals the count and becomes 0 here. The first corner is
            // then cut off anyway, so that the loop ends.
            ear %= left.Count;
            triangles.Add((left[(ear + left.Count - 1) % left.Count], left[ear], left[(ear + 1) % left.Count]));
            left.RemoveAt(ear);
        }
        triangles.Add((left[0], left[1], left[2]));
        return triangles;
    }

    static bool IsEar(ReadOnlySpan<Vector2> points, List<int> left, int at)
    {
        var (a, b, c) = (points[left[(at + left.Count - 1) % left.Count]], points[left[at]], points[left[(at + 1) % left.Count]]);
        // A corner that is straight or turns inwards can't be an ear.
        if (Cross(b - a, c - a) <= 0)
            return false;
        foreach (var other in left)
        {
            var p = points[other];
            // Compares positions and not indices, so a repeated point at a corner of the triangle
            // doesn't block the ear. Other points on its edge do.
            if (p != a && p != b && p != c && Cross(b - a, p - a) >= 0 && Cross(c - b, p - b) >= 0 && Cross(a - c, p - c) >= 0)
                return false;
        }
        return true;
    }

    static Vector2 LeftOf(Vector2 along) => new(-along.Y, along.X);
}
