/*
 * Turns a distance function into a triangle mesh, for Sculptor to pull onto the surface and
 * reduce. Make samples the shape on a grid through Measure, places one corner in each cell where
 * the sign changes, then joins the four cells around each crossed grid edge with a quad. Values
 * and corners share one flat layout, with x running fastest, then y, then z. Only negative values
 * count as inside, so zero is outside in every test.
 */
namespace People.Shapes;

/// <summary>Covers the surface of a shape with even quads. Each cell of a grid through which the surface passes has one corner.</summary>
static class SurfaceNet
{
    /// <summary>
    /// Places are in metres, and each three indices form one triangle. The surface must lie within
    /// the bounds of the shape, since nothing past the padded grid is sampled. Half the cell size
    /// means about eight times as many grid points.
    /// </summary>
    internal static (List<Vector3> Places, List<uint> Indices) Make(Shape shape, float cell)
    {
        // The padding of two cells on each side leaves room for the loops below, which look one
        // cell back and one point ahead.
        var low = shape.Bounds.Min - new Vector3(2 * cell);
        // Measured in cells. Bounds .5 m wide with cells of .125 m give (.5 + .5) / .125 = 8,
        // hence 10 points, the last of them 9 cells from the low end.
        var size = (shape.Bounds.Size + new Vector3(4 * cell)) / cell;
        var (nx, ny, nz) = ((int)size.X + 2, (int)size.Y + 2, (int)size.Z + 2);
        var values = Measure(shape, low, cell, nx, ny, nz);

        var places = new List<Vector3>();
        // Maps a cell, named by its grid point with the lowest coordinates, to its entry in
        // places; -1 means that the surface doesn't pass through it.
        var corners = new int[values.Length];
        Array.Fill(corners, -1);
        for (var z = 0; z < nz - 1; z++)
            for (var y = 0; y < ny - 1; y++)
                for (var x = 0; x < nx - 1; x++)
                    if (FindCorner(x, y, z) is { } place)
                    {
                        corners[At(x, y, z)] = places.Count;
                        // FindCorner answers in grid units, so the place is scaled and shifted to
                        // metres here.
                        places.Add(low + place * cell);
                    }

        var indices = new List<uint>();
        // All corners must exist before this pass, because a quad refers to cells on both sides of
        // its edge. Starting at 1 keeps the cells at x - 1, y - 1 and z - 1 within the grid.
        for (var z = 1; z < nz - 1; z++)
            for (var y = 1; y < ny - 1; y++)
                for (var x = 1; x < nx - 1; x++)
                {
                    // Each point looks only at its three edges towards higher coordinates, so no
                    // edge gives two quads. The four cells are listed in the same turning sense
                    // for all three axes, which lets one flag decide which way a quad faces.
                    var inside = values[At(x, y, z)] < 0;
                    if (inside != values[At(x + 1, y, z)] < 0)
                        AddQuad(inside, At(x, y - 1, z - 1), At(x, y, z - 1), At(x, y, z), At(x, y - 1, z));
                    if (inside != values[At(x, y + 1, z)] < 0)
                        AddQuad(inside, At(x - 1, y, z - 1), At(x - 1, y, z), At(x, y, z), At(x, y, z - 1));
                    if (inside != values[At(x, y, z + 1)] < 0)
                        AddQuad(inside, At(x - 1, y - 1, z), At(x, y - 1, z), At(x, y, z), At(x - 1, y, z));
                }
        return (places, indices);

        int At(int x, int y, int z) => (z * ny + y) * nx + x;

        // Returns the mean of the points where the surface crosses the twelve edges of the cell,
        // or null if it crosses none.
        Vector3? FindCorner(int x, int y, int z)
        {
            if (IsOneSided(At(x, y, z)))
                return null;
            var sum = Vector3.Zero;
            var count = 0;
            for (var axis = 0; axis < 3; axis++)
                for (var edge = 0; edge < 4; edge++)
                {
                    // The two bits of edge pick one of the four parallel edges along the axis:
                    // edge 2 gives u = 0 and v = 1.
                    var (u, v) = (edge & 1, edge >> 1);
                    var from = axis switch { 0 => (x, y + u, z + v), 1 => (x + u, y, z + v), _ => (x + u, y + v, z) };
                    var to = axis switch { 0 => (x + 1, y + u, z + v), 1 => (x + u, y + 1, z + v), _ => (x + u, y + v, z + 1) };
                    var (a, b) = (values[At(from.Item1, from.Item2, from.Item3)], values[At(to.Item1, to.Item2, to.Item3)]);
                    if (a < 0 == b < 0)
                        continue;
                    // The crossing is interpolated from the two distances: a = -.01 and b = .03
                    // give -.01 / -.04 = .25, a quarter of the way. The signs differ, so the
                    // divisor is never zero.
                    sum += Vector3.Lerp(new Vector3(from.Item1, from.Item2, from.Item3), new Vector3(to.Item1, to.Item2, to.Item3),
                        a / (a - b));
                    count++;
                }
            // The count is at least one, because a cell with corners on both sides has an edge
            // between them.
            return sum / count;
        }

        bool IsOneSided(int first)
        {
            var (isInside, row, layer) = (values[first] < 0, first + nx, first + nx * ny);
            return values[first + 1] < 0 == isInside && values[row] < 0 == isInside && values[row + 1] < 0 == isInside
                && values[layer] < 0 == isInside && values[layer + 1] < 0 == isInside
                && values[layer + nx] < 0 == isInside && values[layer + nx + 1] < 0 == isInside;
        }

        void AddQuad(bool isTurned, int a, int b, int c, int d)
        {
            if (corners[a] < 0 || corners[b] < 0 || corners[c] < 0 || corners[d] < 0)
                return;
            var first = (uint)corners[a];
            var second = (uint)corners[b];
            var third = (uint)corners[c];
            var fourth = (uint)corners[d];
            // If the lower end of the edge is inside, the surface faces up the axis, and
            // exchanging two corners turns the quad that way. The cross product of a triangle's
            // sides, taken in index order, then points out of the solid.
            if (isTurned)
                (second, fourth) = (fourth, second);
            // The quad is divided along its shorter diagonal.
            if (Vector3.DistanceSquared(places[(int)first], places[(int)third])
                <= Vector3.DistanceSquared(places[(int)second], places[(int)fourth]))
                indices.AddRange([first, third, second, first, fourth, third]);
            else
                indices.AddRange([first, fourth, second, second, fourth, third]);
        }
    }

    /// <summary>
    /// Returns the distance to the surface at each corner of the grid. Blocks that are far from the surface share one value, of which only
    /// the sign matters.
    /// </summary>
    static float[] Measure(Shape shape, Vector3 low, float cell, int nx, int ny, int nz)
    {
        // A distant block costs one call of the shape instead of up to 64.
        const int block = 4;
        // Blocks farther from the surface than this share one value. The limit is much larger than a block, because the distances that
        // shapes return aren't exact.
        var far = 8 * (block + 1) * cell;
        var values = new float[nx * ny * nz];
        for (var z = 0; z < nz; z += block)
            for (var y = 0; y < ny; y += block)
                for (var x = 0; x < nx; x += block)
                {
                    // The points of a block lie at offsets 0 to 3, so its middle is at 1.5 cells.
                    // No point is more than 2.6 cells from there, while the limit is 40 cells.
                    var middle = shape.At(low + (new Vector3(x, y, z) + new Vector3((block - 1) / 2f)) * cell);
                    for (var k = z; k < Math.Min(z + block, nz); k++)
                        for (var j = y; j < Math.Min(y + block, ny); j++)
                            for (var i = x; i < Math.Min(x + block, nx); i++)
                                values[(k * ny + j) * nx + i] = MathF.Abs(middle) > far ? middle
                                    : shape.At(low + new Vector3(i, j, k) * cell);
                }
        return values;
    }
}
