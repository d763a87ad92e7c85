using System.Numerics;
using Core.Ways;

namespace Content.Ways;

/// <summary>Finds the cells of a tile on which people can stand: the lowest ground with enough room for a body above it.</summary>
sealed class GroundMaker(SolidList solids)
{
    /// <summary>Distance in metres beyond the tile in which solids are considered.</summary>
    const float Margin = 1;

    const int Edge = 1, Width = WayGround.Cells + 2 * Edge;

    /// <summary>Vertical part of the normal of the steepest ground on which people can stand.</summary>
    static readonly float steepestNormal = MathF.Cos(50 * Angles.ToRadians);

    readonly ILookup<(int, int), SolidPrism> prisms = Sort(solids.Prisms, static prism => prism.Outline.Bounds, static prism => prism.Top);
    readonly ILookup<(int, int), SolidFace> faces = Sort(solids.Faces, static face => OutlineOf(face).Bounds, static face => Highest(face));

    internal WayGround Make(int column, int row)
    {
        var heights = new float[Width * Width];
        var carries = new bool[Width * Width];
        var isClosed = new bool[Width * Width];
        Array.Fill(heights, float.NaN);
        var corner = new Vector2(column, row) * WayGround.Size - new Vector2((float)Edge / WayGround.CellsPerMetre);

        var standing = prisms[(column, row)];
        var lying = faces[(column, row)];
        foreach (var prism in standing)
            Cover(prism.Outline, 0, (cell, _) => Lay(cell, prism.Bottom, prism.Top, !prism.IsWater));
        foreach (var face in lying)
            if (NormalOf(face) is { Y: > 0 } normal)
                Cover(OutlineOf(face), 0, (cell, place) =>
                {
                    var height = face.A.Y - ((place.X - face.A.X) * normal.X + (place.Y - face.A.Z) * normal.Z) / normal.Y;
                    // People can step over the edge of a kerb, however steep it is.
                    Lay(cell, height, height, normal.Y >= steepestNormal || Highest(face) - Lowest(face) <= WayGround.Step / 100f);
                });

        foreach (var prism in standing)
            if (!prism.IsWater)
                Cover(prism.Outline, WayGround.Room, (cell, _) => Bump(cell, prism.Bottom, prism.Top));
        foreach (var face in lying)
            if (NormalOf(face).Y < steepestNormal)
                Cover(OutlineOf(face), WayGround.Room, (cell, _) => Bump(cell, Lowest(face), Highest(face)));

        var ground = new short[WayGround.Cells * WayGround.Cells];
        for (var z = 0; z < WayGround.Cells; z++)
            for (var x = 0; x < WayGround.Cells; x++)
            {
                var cell = (z + Edge) * Width + x + Edge;
                var isOpen = carries[cell] && !isClosed[cell] && IsStep(cell, cell - 1) && IsStep(cell, cell + 1)
                    && IsStep(cell, cell - Width) && IsStep(cell, cell + Width);
                ground[z * WayGround.Cells + x] = isOpen ? (short)MathF.Round(heights[cell] * 100) : WayGround.Closed;
            }
        return new WayGround(column, row, ground);

        // If there is no room for a body between the ground and a solid, the top of the solid is the ground.
        void Lay(int cell, float bottom, float top, bool isGround)
        {
            if (float.IsNaN(heights[cell]) || top > heights[cell] && bottom < heights[cell] + WayGround.BodyHeight)
            {
                heights[cell] = top;
                carries[cell] = isGround;
            }
        }

        void Bump(int cell, float bottom, float top) =>
            isClosed[cell] |= top > heights[cell] + WayGround.Step / 100f && bottom < heights[cell] + WayGround.BodyHeight;

        // People don't step down where the difference in height is too large, such as at a quay.
        bool IsStep(int cell, int next) => carries[next] && MathF.Abs(heights[cell] - heights[next]) * 100 <= WayGround.Step;

        void Cover(Outline outline, float room, Action<int, Vector2> act)
        {
            var (min, max) = outline.Bounds;
            var low = (min - corner - new Vector2(room)) * WayGround.CellsPerMetre;
            var high = (max - corner + new Vector2(room)) * WayGround.CellsPerMetre;
            for (var z = Math.Max((int)low.Y, 0); z < Math.Min(high.Y, Width); z++)
                for (var x = Math.Max((int)low.X, 0); x < Math.Min(high.X, Width); x++)
                {
                    var place = corner + new Vector2(x + 0.5f, z + 0.5f) / WayGround.CellsPerMetre;
                    if (outline.DistanceTo(place) <= room)
                        act(z * Width + x, place);
                }
        }
    }

    /// <summary>Returns the solids by the tiles that they touch, the lowest first.</summary>
    static ILookup<(int, int), T> Sort<T>(IEnumerable<T> things, Func<T, (Vector2 Min, Vector2 Max)> boundsOf, Func<T, float> topOf) =>
        things.OrderBy(topOf).SelectMany(thing =>
        {
            var (min, max) = boundsOf(thing);
            var low = (min - new Vector2(Margin)) / WayGround.Size;
            var high = (max + new Vector2(Margin)) / WayGround.Size;
            return from column in Range(low.X, high.X) from row in Range(low.Y, high.Y) select (Cell: (column, row), thing);
        }).ToLookup(static entry => entry.Cell, static entry => entry.thing);

    static IEnumerable<int> Range(float low, float high) =>
        Enumerable.Range((int)MathF.Floor(low), (int)MathF.Floor(high) - (int)MathF.Floor(low) + 1);

    static Outline OutlineOf(SolidFace face) => new([new(face.A.X, face.A.Z), new(face.B.X, face.B.Z), new(face.C.X, face.C.Z)]);

    static float Highest(SolidFace face) => Math.Max(face.A.Y, Math.Max(face.B.Y, face.C.Y));

    static float Lowest(SolidFace face) => Math.Min(face.A.Y, Math.Min(face.B.Y, face.C.Y));

    /// <summary>Triangles run clockwise as seen from outside.</summary>
    static Vector3 NormalOf(SolidFace face) => Vector3.Normalize(Vector3.Cross(face.B - face.A, face.C - face.A));
}
