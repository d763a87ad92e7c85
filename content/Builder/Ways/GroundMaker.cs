using System.Numerics;
using Core.Ways;

namespace Content.Ways;

/// Finds where in a tile one can stand: on the lowest ground over which there is room for a body.
sealed class GroundMaker(SolidList solids)
{
    /// Metres by which solids are looked for beyond the tile, and cells by which its ground is known there.
    const float Margin = 1;

    const int Edge = 1, Width = WayGround.Cells + 2 * Edge;

    /// Steeper ground carries nobody.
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
                    // One steps over the edge of a kerb.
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

        // Whatever leaves no room over the ground below is the ground itself.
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

        // Nobody steps off a quay.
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

    /// By the tiles that they touch, the lowest first.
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

    /// Meshes wind clockwise as seen from outside.
    static Vector3 NormalOf(SolidFace face) => Vector3.Normalize(Vector3.Cross(face.B - face.A, face.C - face.A));
}
