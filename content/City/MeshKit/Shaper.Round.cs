namespace City.MeshKit;

sealed partial class Shaper
{
    /// <summary>Turns an outline around the upright axis. Its points, each a radius and a height, run from bottom to top.</summary>
    internal Shaper Lathe(Vector3 foot, int sides, params ReadOnlySpan<(float Radius, float Height)> outline)
    {
        Begin();
        sides = RoundFor(sides);
        for (var i = 1; i < outline.Length; i++)
        {
            var ((below, low), (above, high)) = (outline[i - 1], outline[i]);
            for (var side = 0; side < sides; side++)
            {
                var from = Around(side, sides);
                var to = Around(side + 1, sides);
                var (a, b) = (foot + from * below + Vector3.UnitY * low, foot + from * above + Vector3.UnitY * high);
                var (c, d) = (foot + to * above + Vector3.UnitY * high, foot + to * below + Vector3.UnitY * low);
                Add(a, b, c);
                Add(a, c, d);
            }
        }
        return this;
    }

    /// <summary>Draws a level disc that faces upwards. Its glow fades from the middle to <paramref name="atEdge"/>.</summary>
    internal Shaper Disc(Vector3 middle, float radius, int sides, byte atEdge)
    {
        Begin();
        sides = RoundFor(sides);
        for (var side = 0; side < sides; side++)
            Add(Smooth(middle, Vector3.UnitY), Edge(side), Edge(side + 1));
        return this;

        Corner Edge(int side) =>
            Smooth(middle + Around(side, sides) * radius, Vector3.UnitY) with { Surface = Surface with { Glow = atEdge } };
    }

    int RoundFor(int sides) => Roundness < 1 ? Math.Max((int)(sides * Roundness), 3) : sides;

    /// <summary>Draws a round tube along a path, whose radius changes towards the end.</summary>
    internal Shaper Tube(int sides, float startRadius, float endRadius, params ReadOnlySpan<Vector3> path)
    {
        Begin();
        sides = RoundFor(sides);
        var rings = new Vector3[path.Length][];
        Vector3 side = default;
        for (var i = 0; i < path.Length; i++)
        {
            var along = Vector3.Normalize(path[Math.Min(i + 1, path.Length - 1)] - path[Math.Max(i - 1, 0)]);
            // Each ring keeps the turn of the one before it: a tube that twists is pinched.
            side -= along * Vector3.Dot(side, along);
            if (side.LengthSquared() < 0.01f)
                side = Vector3.Cross(MathF.Abs(along.Y) > 0.95f ? Vector3.UnitX : Vector3.UnitY, along);
            side = Vector3.Normalize(side);
            var up = Vector3.Cross(along, side);
            var radius = float.Lerp(startRadius, endRadius, (float)i / (path.Length - 1));
            var middle = path[i];
            var count = sides;
            rings[i] = [.. Enumerable.Range(0, count)
                .Select(at => middle + (side * MathF.Cos(MathF.Tau * at / count) + up * MathF.Sin(MathF.Tau * at / count)) * radius)];
        }
        Join(rings, closed: true);
        Cap(rings[0], isStart: true);
        Cap(rings[^1], isStart: false);
        return this;
    }

    /// <summary>
    /// Draws a skin over rings that have equally many points, counter-clockwise as seen along the path. <paramref name="cells"/> chooses
    /// the colour of each cell; null leaves a hole.
    /// </summary>
    internal Shaper Loft(Vector3[][] rings, bool closed = true, Func<int, int, (Color32 Color, Surface Surface)?>? cells = null)
    {
        Begin();
        Join(rings, closed, cells);
        return this;
    }

    /// <summary>Rotation that turns x to z.</summary>
    static readonly Matrix4x4 sideView = Matrix4x4.CreateRotationY(-MathF.PI / 2);

    /// <summary>
    /// Draws a slab: an outline, counter-clockwise in x and y as seen along z, with a thickness along z and slanting edges.
    /// </summary>
    internal Shaper Slab(ReadOnlySpan<Vector2> outline, float thickness, float chamfer = 0)
    {
        Begin();
        var inner = Polygon.Inset([.. outline], chamfer);
        var outer = outline.ToArray();
        var half = thickness / 2;
        Vector3[][] rings = chamfer > 0
            ? [At(inner, -half), At(outer, chamfer - half), At(outer, half - chamfer), At(inner, half)]
            : [At(outer, -half), At(outer, half)];
        Join(rings, closed: true);
        foreach (var (a, b, c) in Polygon.Triangles(inner))
        {
            Add(rings[0][a], rings[0][c], rings[0][b]);
            Add(rings[^1][a], rings[^1][b], rings[^1][c]);
        }
        return this;

        static Vector3[] At(Vector2[] points, float z) => [.. points.Select(point => new Vector3(point, z))];
    }

    /// <summary>Draws a slab whose outline is seen from the left: its x runs along z, and its thickness along x.</summary>
    internal Shaper SideSlab(ReadOnlySpan<Vector2> outline, float thickness, float chamfer = 0)
    {
        var place = Place;
        Place = sideView * place;
        Slab(outline, thickness, chamfer);
        Place = place;
        return this;
    }

    void Join(Vector3[][] rings, bool closed, Func<int, int, (Color32, Surface)?>? cells = null)
    {
        var count = rings[0].Length;
        for (var ring = 1; ring < rings.Length; ring++)
            for (var at = 0; at < (closed ? count : count - 1); at++)
            {
                if (cells != null)
                {
                    if (cells(ring - 1, at) is not { } look)
                        continue;
                    (Color, Surface) = look;
                }
                var next = (at + 1) % count;
                Add(rings[ring - 1][at], rings[ring][next], rings[ring][at]);
                Add(rings[ring - 1][at], rings[ring - 1][next], rings[ring][next]);
            }
    }

    void Cap(Vector3[] ring, bool isStart)
    {
        for (var i = 2; i < ring.Length; i++)
            if (isStart)
                Add(ring[0], ring[i], ring[i - 1]);
            else
                Add(ring[0], ring[i - 1], ring[i]);
    }

    static Vector3 Around(int side, int sides)
    {
        var (sin, cos) = MathF.SinCos(MathF.Tau * (side % sides) / sides);
        return new Vector3(-sin, 0, cos);
    }
}
