namespace City.Scene;

/// <summary>
/// The solids of all houses. They tell which parts of a house are hidden by another one, such as the walls between two houses.
/// </summary>
sealed class Bodies(IEnumerable<(Solid Solid, Matrix4x4 Matrix)> bodies)
{
    /// <summary>Side of the search tiles in metres. No house is longer.</summary>
    const float Tile = 64;

    readonly ILookup<(int, int), (Solid Solid, Matrix4x4 Matrix, Matrix4x4 Inverse)> byTile = bodies.ToLookup(
        static body => TileOf(body.Matrix.Translation),
        static body => (body.Solid, body.Matrix, Matrix4x4.Invert(body.Matrix, out var inverse) ? inverse : default));

    /// <summary>Returns true if a triangle of the house has at least this area in square metres and can be visible from the air.</summary>
    internal bool Show(MeshData mesh, uint[] corners, Matrix4x4 house, float leastArea)
    {
        var (a, b, c) = (mesh.Vertices[corners[0]], mesh.Vertices[corners[1]], mesh.Vertices[corners[2]]);
        var normal = (Vector3)a.Normal;
        if (normal.Y < -0.5f || Vector3.Cross(b.Position - a.Position, c.Position - a.Position).Length() / 2 < leastArea)
            return false;
        var middle = (a.Position + b.Position + c.Position) / 3;
        return IsFree(a) || IsFree(b) || IsFree(c);

        // The tested point is moved from the corner a little towards the triangle's middle, and half a metre out of the wall.
        bool IsFree(in Vertex corner) =>
            !IsInAnother(Vector3.Transform(Vector3.Lerp(corner.Position, middle, 0.1f) + normal * 0.5f, house), house);
    }

    bool IsInAnother(Vector3 point, Matrix4x4 house)
    {
        var (column, row) = TileOf(point);
        for (var x = column - 1; x <= column + 1; x++)
            for (var z = row - 1; z <= row + 1; z++)
                foreach (var (solid, matrix, inverse) in byTile[(x, z)])
                {
                    var away = Vector3.Abs(Vector3.Transform(point, inverse) - solid.Center) * 2;
                    if (away.X < solid.Size.X && away.Y < solid.Size.Y && away.Z < solid.Size.Z && matrix != house)
                        return true;
                }
        return false;
    }

    static (int, int) TileOf(Vector3 place) => ((int)MathF.Floor(place.X / Tile), (int)MathF.Floor(place.Z / Tile));
}
