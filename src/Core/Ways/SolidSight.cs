/*
 * Sorts the prisms of a list into a grid once, then answers sight queries from it. A query samples
 * the line, looks up the cell under each sample and tests the prisms there until one meets the
 * line. Water and the list's separate faces never block the sight.
 */
using System.Numerics;

namespace Core.Ways;

/// <summary>Tests whether anything solid stands between two places. Vehicles aren't considered.</summary>
public sealed class SolidSight
{
    const float CellSize = 16;

    readonly Dictionary<(int, int), List<SolidPrism>> cells = [];

    public SolidSight(SolidList solids)
    {
        foreach (var prism in solids.Prisms)
        {
            if (prism.IsWater)
                continue;
            var (min, max) = prism.Outline.Bounds;
            // A prism is entered in all cells its bounds touch, so a lookup needs only the cell of
            // the sample.
            var (left, bottom) = CellOf(min);
            var (right, top) = CellOf(max);
            for (var x = left; x <= right; x++)
                for (var z = bottom; z <= top; z++)
                    if (cells.TryGetValue((x, z), out var there))
                        there.Add(prism);
                    else
                        cells[(x, z)] = [prism];
        }
    }

    public bool IsClear(Vector3 from, Vector3 to)
    {
        var (a, b) = (new Vector2(from.X, from.Z), new Vector2(to.X, to.Z));
        // Samples are less than 8 m apart: 30 m give 7 steps of about 4.3 m. At least one step
        // avoids dividing by zero on a vertical line.
        var steps = Math.Max((int)(Vector2.Distance(a, b) / (CellSize / 4)), 1);
        var last = (int.MinValue, 0);
        for (var step = 0; step <= steps; step++)
        {
            var cell = CellOf(Vector2.Lerp(a, b, (float)step / steps));
            if (cell == last || !cells.TryGetValue(last = cell, out var there))
                continue;
            foreach (var prism in there)
                if (Meets(prism, from, to))
                    return false;
        }
        return true;
    }

    /// <summary>Returns whether the line passes through the prism, by cutting it at all sides, the bottom and the top.</summary>
    static bool Meets(in SolidPrism prism, Vector3 from, Vector3 to)
    {
        var way = to - from;
        // The part of the line still inside, as shares of its length; each cut narrows it. From Y
        // 3 to Y 1, a top at 2 moves the entry to 0.5.
        var (enters, leaves) = (0f, 1f);
        if (!Cut(from.Y - prism.Top, way.Y) || !Cut(prism.Bottom - from.Y, -way.Y))
            return false;
        var corners = prism.Outline.Corners;
        if (corners.Length < 3)
        {
            // The point nearest to the centre, kept within the heights of the prism. The minimum
            // divisor covers vertical lines.
            var share = Math.Clamp(Vector2.Dot(corners[0] - new Vector2(from.X, from.Z), new Vector2(way.X, way.Z))
                / MathF.Max(way.X * way.X + way.Z * way.Z, 1e-6f), enters, leaves);
            return Vector2.Distance(corners[0], new Vector2(from.X + way.X * share, from.Z + way.Z * share)) < prism.Outline.Radius;
        }
        // The sign of the area tells the corner order, so that the normals below point outwards
        // either way. Cutting at all sides requires a convex outline.
        var area = 0f;
        for (var i = 0; i < corners.Length; i++)
            area += corners[i].X * corners[(i + 1) % corners.Length].Y - corners[i].Y * corners[(i + 1) % corners.Length].X;
        for (var i = 0; i < corners.Length; i++)
        {
            var side = (corners[(i + 1) % corners.Length] - corners[i]) * MathF.Sign(area);
            var outward = new Vector2(side.Y, -side.X);
            if (!Cut(Vector2.Dot(new Vector2(from.X, from.Z) - corners[i], outward), Vector2.Dot(new Vector2(way.X, way.Z), outward)))
                return false;
        }
        return enters < leaves;

        // Cuts the line at a plane. The distance is positive outside.
        bool Cut(float distance, float change)
        {
            // A parallel line never crosses the plane, so only its side counts.
            if (MathF.Abs(change) < 1e-7f)
                return distance < 0;
            var at = -distance / change;
            if (change < 0)
                enters = MathF.Max(enters, at);
            else
                leaves = MathF.Min(leaves, at);
            return enters < leaves;
        }
    }

    /// <summary>
    /// Rounding down keeps cells equal in size across zero: -1 m is in cell -1, not 0.
    /// </summary>
    static (int, int) CellOf(Vector2 place) => ((int)MathF.Floor(place.X / CellSize), (int)MathF.Floor(place.Y / CellSize));
}
