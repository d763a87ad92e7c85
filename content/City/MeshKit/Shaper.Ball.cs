namespace City.MeshKit;

sealed partial class Shaper
{
    /// <summary>Distance that the wind moves treetops, in steps of 2 mm.</summary>
    const byte CrownSway = 20;

    static readonly (Vector3 A, Vector3 B, Vector3 C)[][] balls = [MakeBall(0), MakeBall(1), MakeBall(2)];

    /// <summary>
    /// Draws balls that have grown together, such as a treetop. Parts inside another ball are left out, the normals blend over all balls,
    /// and the seams between them are darker. The colour runs from the first one at the bottom to the second at the top. Fineness 0 to 2
    /// gives 20, 80 or 320 triangles a ball.
    /// </summary>
    internal Shaper Crown(ReadOnlySpan<(Vector3 Center, Vector3 Radius)> parts, int fineness, int lowColor, int highColor)
    {
        const float ownShare = 0.55f;
        Begin();
        var bounds = Bounds.Empty;
        foreach (var (center, radius) in parts)
            bounds = bounds.With(Bounds.Around(center, radius * 2));
        var low = Color32.Rgb(lowColor);
        var high = Color32.Rgb(highColor);
        Span<Corner> triangle = stackalloc Corner[3];
        for (var i = 0; i < parts.Length; i++)
            foreach (var (a, b, c) in balls[fineness])
            {
                var (center, radius) = parts[i];
                if (IsInside(parts, i, center + a * radius, center + b * radius, center + c * radius))
                    continue;
                for (var corner = 0; corner < 3; corner++)
                {
                    var direction = corner == 0 ? a : corner == 1 ? b : c;
                    var place = center + direction * radius;
                    var depth = DepthIn(parts, i, place);
                    var normal = Vector3.Normalize(direction / radius) * ownShare
                        + Vector3.Normalize((place - bounds.Center) / bounds.Size) * (1 - ownShare);
                    var height = (place.Y - bounds.Min.Y) / bounds.Size.Y;
                    var meeting = Math.Clamp(1 + depth * 1.6f, 0, 1);
                    var color = Color32.Mix(low, high, height * 1.1f - 0.05f).Scaled(1 - 0.2f * meeting * meeting);
                    triangle[corner] = new Corner(place, Vector3.Normalize(normal), color,
                        new Surface(SurfaceKind.Leaves, Extra: CrownSway), default, shape);
                }
                Add(triangle[0], triangle[1], triangle[2]);
            }
        return this;
    }

    static bool IsInside(ReadOnlySpan<(Vector3 Center, Vector3 Radius)> parts, int own, Vector3 a, Vector3 b, Vector3 c)
    {
        const float deep = 0.94f;
        for (var i = 0; i < parts.Length; i++)
        {
            var (center, radius) = parts[i];
            if (i != own && ((a - center) / radius).Length() < deep && ((b - center) / radius).Length() < deep
                && ((c - center) / radius).Length() < deep)
                return true;
        }
        return false;
    }

    /// <summary>
    /// Returns how deep a place lies in any ball but its own, as a share of that ball's radius; negative outside of all balls.
    /// </summary>
    static float DepthIn(ReadOnlySpan<(Vector3 Center, Vector3 Radius)> parts, int own, Vector3 place)
    {
        var deepest = -10f;
        for (var i = 0; i < parts.Length; i++)
            if (i != own)
                deepest = MathF.Max(deepest, 1 - ((place - parts[i].Center) / parts[i].Radius).Length());
        return deepest;
    }

    /// <summary>Returns a unit ball of triangles of nearly the same size.</summary>
    static (Vector3, Vector3, Vector3)[] MakeBall(int halvings)
    {
        var golden = (1 + MathF.Sqrt(5)) / 2;
        Vector3[] p =
        [
            new(-1, golden, 0), new(1, golden, 0), new(-1, -golden, 0), new(1, -golden, 0), new(0, -1, golden), new(0, 1, golden),
            new(0, -1, -golden), new(0, 1, -golden), new(golden, 0, -1), new(golden, 0, 1), new(-golden, 0, -1), new(-golden, 0, 1),
        ];
        int[] faces =
        [
            0, 11, 5, 0, 5, 1, 0, 1, 7, 0, 7, 10, 0, 10, 11, 1, 5, 9, 5, 11, 4, 11, 10, 2, 10, 7, 6, 7, 1, 8,
            3, 9, 4, 3, 4, 2, 3, 2, 6, 3, 6, 8, 3, 8, 9, 4, 9, 5, 2, 4, 11, 6, 2, 10, 8, 6, 7, 9, 8, 1,
        ];
        var ball = faces.Chunk(3)
            .Select(face => (Vector3.Normalize(p[face[0]]), Vector3.Normalize(p[face[1]]), Vector3.Normalize(p[face[2]])));
        for (var i = 0; i < halvings; i++)
            ball = ball.SelectMany(static face =>
            {
                var (a, b, c) = face;
                var (ab, bc, ca) = (Vector3.Normalize(a + b), Vector3.Normalize(b + c), Vector3.Normalize(c + a));
                return new[] { (a, ab, ca), (ab, b, bc), (ca, bc, c), (ab, bc, ca) };
            });
        return [.. ball];
    }
}
