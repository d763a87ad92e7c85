namespace People.Shapes;

/// <summary>
/// A solid that is defined by the distance to its surface, negative inside. Distances aren't exact, so the corners of meshes are moved onto
/// the surface in the end.
/// </summary>
sealed class Shape(Func<Vector3, float> distance, Bounds bounds)
{
    internal Bounds Bounds => bounds;

    internal float At(Vector3 place) => distance(place);

    internal Vector3 Slope(Vector3 place, float step = .003f) => new Vector3(
        distance(place + new Vector3(step, 0, 0)) - distance(place - new Vector3(step, 0, 0)),
        distance(place + new Vector3(0, step, 0)) - distance(place - new Vector3(0, step, 0)),
        distance(place + new Vector3(0, 0, step)) - distance(place - new Vector3(0, 0, step))) / (2 * step);

    /// <summary>Returns the union of two shapes, with a fillet of this width between them.</summary>
    internal Shape Join(Shape other, float fillet = .02f) => new(place =>
    {
        var (a, b) = (distance(place), other.At(place));
        var near = MathF.Max(fillet - MathF.Abs(a - b), 0) / fillet;
        return MathF.Min(a, b) - near * near * fillet / 4;
    }, bounds.With(other.Bounds));

    internal Shape Grow(float by) =>
        new(place => distance(place) - by, new Bounds(bounds.Min - new Vector3(by), bounds.Max + new Vector3(by)));

    /// <summary>Returns the part of the shape where <paramref name="region"/> is negative, with an edge rounded to this width.</summary>
    internal Shape Keep(Func<Vector3, float> region, float rounding = .008f) => new(place =>
    {
        var (a, b) = (distance(place), region(place));
        var near = MathF.Max(rounding - MathF.Abs(a - b), 0) / rounding;
        return MathF.Max(a, b) + near * near * rounding / 4;
    }, bounds);

    /// <summary>Returns the same shape on the other side of the body.</summary>
    internal Shape Mirrored() => new(place => distance(place with { X = -place.X }),
        new Bounds(new Vector3(-bounds.Max.X, bounds.Min.Y, bounds.Min.Z), new Vector3(-bounds.Min.X, bounds.Max.Y, bounds.Max.Z)));

    internal static Shape Ball(Vector3 center, Vector3 radius) => new(place =>
    {
        var (k, l) = (((place - center) / radius).Length(), ((place - center) / (radius * radius)).Length());
        return l < 1e-6f ? -MathF.Min(radius.X, MathF.Min(radius.Y, radius.Z)) : k * (k - 1) / l;
    }, Bounds.Around(center, radius * 2));

    internal static Shape Cone(Vector3 a, Vector3 b, float radiusA, float radiusB)
    {
        var most = new Vector3(MathF.Max(radiusA, radiusB));
        var way = b - a;
        return new Shape(place =>
        {
            var share = Math.Clamp(Vector3.Dot(place - a, way) / way.LengthSquared(), 0, 1);
            return Vector3.Distance(place, a + way * share) - (radiusA + (radiusB - radiusA) * share);
        }, new Bounds(Vector3.Min(a, b) - most, Vector3.Max(a, b) + most));
    }

    /// <summary>Returns a rounded box along three directions.</summary>
    internal static Shape Slab(Vector3 center, Vector3 x, Vector3 y, Vector3 z, Vector3 half, float rounding)
    {
        var reach = new Vector3(half.Length() + rounding);
        return new Shape(place =>
        {
            var from = place - center;
            var q = Vector3.Abs(new Vector3(Vector3.Dot(from, x), Vector3.Dot(from, y), Vector3.Dot(from, z))) - half
                + new Vector3(rounding);
            return Vector3.Max(q, Vector3.Zero).Length() + MathF.Min(MathF.Max(q.X, MathF.Max(q.Y, q.Z)), 0) - rounding;
        }, new Bounds(center - reach, center + reach));
    }

    /// <summary>Returns a shape through rounded sections, from bottom to top.</summary>
    internal static Shape Loft((float Y, float Width, float Depth)[] sections, float rounding = .03f)
    {
        var widths = new Curve([.. sections.Select(static section => new Vector2(section.Y, section.Width))], isSmooth: true);
        var depths = new Curve([.. sections.Select(static section => new Vector2(section.Y, section.Depth))], isSmooth: true);
        var low = sections[0].Y;
        var high = sections[^1].Y;
        var most = new Vector2(sections.Max(static section => section.Width), sections.Max(static section => section.Depth));
        return new Shape(place =>
        {
            var width = widths.Evaluate(place.Y);
            var depth = depths.Evaluate(place.Y);
            var around = MathF.Pow(MathF.Pow(MathF.Abs(place.X) / width, 2.3f) + MathF.Pow(MathF.Abs(place.Z) / depth, 2.3f), 1 / 2.3f);
            var outside = (around - 1) * MathF.Min(width, depth) + rounding;
            var above = MathF.Max(low - place.Y, place.Y - high) + rounding;
            return new Vector2(MathF.Max(outside, 0), MathF.Max(above, 0)).Length() + MathF.Min(MathF.Max(outside, above), 0) - rounding;
        }, new Bounds(new Vector3(-most.X, low, -most.Y), new Vector3(most.X, high, most.Y)));
    }
}
