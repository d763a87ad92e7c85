namespace City.Vehicles;

/// <summary>
/// A wall over rings of points that is divided into parts. There is a gap where two parts meet, and their edges turn inwards. Rings run as
/// in <see cref="Shaper.Loft"/>; the last one is a middle line, where both sides meet.
/// </summary>
sealed class Skin
{
    /// <summary>Width in metres of the gap between two parts.</summary>
    const float Gap = 0.005f;

    /// <summary>Distance in metres by which the inner faces of two parts overlap, so that the gap isn't open.</summary>
    const float Overlap = 0.002f;

    /// <summary>Width in metres of the frame of a pane.</summary>
    const float FrameWidth = 0.028f;

    /// <summary>Depth in metres of a pane in its frame.</summary>
    const float PaneDepth = 0.006f;

    /// <summary>Colour of the edges: the paint of the car in shade. Black edges would look like stitches from a distance.</summary>
    static readonly Color32 edge = new(190, 190, 190), frame = Color32.Rgb(0x23272E);

    readonly Vector3[][] rings;
    readonly Cell?[][] cells;

    internal Skin(Vector3[][] rings, Func<int, int, Cell?> cellAt)
    {
        this.rings = rings;
        cells = [.. Enumerable.Range(0, rings.Length - 1).Select(ring => Enumerable.Range(0, Width).Select(at => cellAt(ring, at))
            .ToArray())];
    }

    internal readonly record struct Cell(CarPart Part, Color32 Color, Surface Surface = default);

    int Width => rings[0].Length;

    /// <summary>
    /// Draws a part, with edges that reach inwards by <paramref name="depth"/> metres. <paramref name="lining"/> is the colour of the
    /// part's inner face; without one the part is visible only from outside.
    /// </summary>
    internal void Draw(Shaper shaper, CarPart part, float depth, Color32? lining = null)
    {
        var outer = Shrink(part, other => other.Holder() == part ? 0 : Gap);
        shaper.Loft(outer, closed: true, (ring, at) => cells[ring][at] is { } cell && cell.Part == part ? (cell.Color, cell.Surface)
            : null);
        var inner = Sink(Shrink(part, other => other.Holder() == part ? 0 : -Overlap), part, depth);
        if (lining is { } color)
            shaper.Loft([.. inner.Reverse()], closed: true, (ring, at) => IsOf(part, rings.Length - 2 - ring, at) ? (color, default)
                : null);
        (shaper.Color, shaper.Surface) = (edge, new Surface(SurfaceKind.Paint, 1));
        foreach (var (a, b, middle) in Edges(part))
            Face(shaper, outer[a.Ring][a.At], outer[b.Ring][b.At], inner[b.Ring][b.At], inner[a.Ring][a.At],
                (outer[a.Ring][a.At] + outer[b.Ring][b.At]) / 2 - middle);
    }

    /// <summary>Draws a pane into a mesh of its own, and its frame into the mesh of the part that holds it.</summary>
    internal void DrawPane(Shaper glass, Shaper holder, CarPart pane)
    {
        var outline = Shrink(pane, other => other.Holder() == pane.Holder() ? 0 : Gap);
        var sunk = Sink(outline, pane, PaneDepth);
        glass.Loft(sunk, closed: true, (ring, at) => cells[ring][at] is { } cell && cell.Part == pane ? (cell.Color, cell.Surface) : null);
        var within = Shrink(pane, other => (other.Holder() == pane.Holder() ? 0 : Gap) + FrameWidth);
        holder.With(frame);
        foreach (var (a, b, _) in Edges(pane))
            holder.Sheet(outline[a.Ring][a.At], outline[b.Ring][b.At], within[b.Ring][b.At], within[a.Ring][a.At]);
    }

    internal void DrawLenses(Shaper shaper)
    {
        for (var ring = 0; ring < cells.Length; ring++)
            CarLights.DrawLenses(shaper, rings[ring], rings[ring + 1], at => cells[ring][at]?.Color,
                static isRight => new Surface(SurfaceKind.Lamp, LampSlots.Of(isFront: true, isRight)));
    }

    internal bool Has(CarPart part) => cells.Any(row => row.Any(cell => cell?.Part == part));

    bool IsOf(CarPart part, int ring, int at) => cells[ring][at]?.Part == part;

    /// <summary>Returns the points of a part, moved away from each neighbour by a distance.</summary>
    Vector3[][] Shrink(CarPart part, Func<CarPart, float> distanceTo)
    {
        var pulls = new Dictionary<(int, int), List<(Vector3 Inward, float Distance)>>();
        foreach (var (a, b, middle, other) in Borders(part))
        {
            var (from, to) = (rings[a.Ring][a.At], rings[b.Ring][b.At]);
            if (Vector3.DistanceSquared(from, to) < 1e-8f)
                continue;
            var along = Vector3.Normalize(to - from);
            var inward = middle - from;
            inward = Vector3.Normalize(inward - along * Vector3.Dot(inward, along));
            foreach (var point in new[] { a, b })
            {
                if (!pulls.TryGetValue(point, out var list))
                    pulls[point] = list = [];
                if (list.Count < 2 && !list.Exists(known => Vector3.Dot(known.Inward, inward) > 0.8f))
                    list.Add((inward, distanceTo(other)));
            }
        }
        var points = rings.Select(ring => ring.ToArray()).ToArray();
        foreach (var ((ring, at), list) in pulls)
            points[ring][at] += Pull(list);
        return points;
    }

    static Vector3 Pull(List<(Vector3 Inward, float Distance)> list)
    {
        if (list.Count == 1)
            return list[0].Inward * list[0].Distance;
        var ((u, p), (v, q)) = (list[0], list[1]);
        var d = Math.Clamp(Vector3.Dot(u, v), -0.8f, 0.8f);
        return (u * (p - d * q) + v * (q - d * p)) / (1 - d * d);
    }

    /// <summary>Moves the points of a part inwards, perpendicular to its faces.</summary>
    Vector3[][] Sink(Vector3[][] points, CarPart part, float depth)
    {
        var normals = rings.Select(ring => new Vector3[ring.Length]).ToArray();
        for (var ring = 0; ring < cells.Length; ring++)
            for (var at = 0; at < Width; at++)
                if (IsOf(part, ring, at))
                {
                    var next = (at + 1) % Width;
                    var normal = Vector3.Cross(rings[ring + 1][next] - rings[ring][at], rings[ring + 1][at] - rings[ring][next]);
                    if (normal.LengthSquared() < 1e-12f)
                        continue;
                    normal = Vector3.Normalize(normal);
                    normals[ring][at] += normal;
                    normals[ring][next] += normal;
                    normals[ring + 1][at] += normal;
                    normals[ring + 1][next] += normal;
                }
        return [.. points.Select((row, ring) => row.Select((point, at) =>
            normals[ring][at].LengthSquared() < 1e-6f ? point : point - Vector3.Normalize(normals[ring][at]) * depth).ToArray())];
    }

    /// <summary>Returns the edges of a part, each with the middle of the cell that it belongs to.</summary>
    IEnumerable<((int Ring, int At) A, (int Ring, int At) B, Vector3 Middle)> Edges(CarPart part) =>
        Borders(part).Select(border => (border.A, border.B, border.Middle));

    /// <summary>
    /// Returns the edges of a part, each with the middle of the cell that it belongs to and the part beyond it. A hole counts as body.
    /// </summary>
    IEnumerable<((int Ring, int At) A, (int Ring, int At) B, Vector3 Middle, CarPart Other)> Borders(CarPart part)
    {
        for (var ring = 0; ring < cells.Length; ring++)
            for (var at = 0; at < Width; at++)
            {
                if (!IsOf(part, ring, at))
                    continue;
                var next = (at + 1) % Width;
                var middle = (rings[ring][at] + rings[ring][next] + rings[ring + 1][at] + rings[ring + 1][next]) / 4;
                if (ring > 0 && Beyond(ring - 1, at) is { } below)
                    yield return ((ring, at), (ring, next), middle, below);
                if (ring < cells.Length - 1 && Beyond(ring + 1, at) is { } above)
                    yield return ((ring + 1, at), (ring + 1, next), middle, above);
                if (Beyond(ring, (at + Width - 1) % Width) is { } before)
                    yield return ((ring, at), (ring + 1, at), middle, before);
                if (Beyond(ring, next) is { } after)
                    yield return ((ring, next), (ring + 1, next), middle, after);
            }

        CarPart? Beyond(int ring, int at) => IsOf(part, ring, at) ? null : cells[ring][at]?.Part ?? CarPart.Body;
    }

    /// <summary>Draws a quad that faces outwards.</summary>
    static void Face(Shaper shaper, Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 outward)
    {
        if (Vector3.Dot(Vector3.Cross(b - a, c - a), outward) > 0)
            shaper.Quad(a, b, c, d);
        else
            shaper.Quad(d, c, b, a);
    }
}
