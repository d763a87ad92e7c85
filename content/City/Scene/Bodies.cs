namespace City.Scene;

/// Tells what lies inside of houses, such as the walls between two of them.
sealed class Bodies(IEnumerable<(Solid Solid, Matrix4x4 Matrix)> bodies)
{
    /// No house is longer.
    const float Tile = 64;

    readonly ILookup<(int, int), (Solid Solid, Matrix4x4 Inverse)> byTile = bodies.ToLookup(
        static body => TileOf(body.Matrix.Translation),
        static body => (body.Solid, Matrix4x4.Invert(body.Matrix, out var inverse) ? inverse : default));

    internal bool Contain(Vector3 point)
    {
        var (column, row) = TileOf(point);
        for (var x = column - 1; x <= column + 1; x++)
            for (var z = row - 1; z <= row + 1; z++)
                foreach (var (solid, inverse) in byTile[(x, z)])
                {
                    var away = Vector3.Abs(Vector3.Transform(point, inverse) - solid.Center) * 2;
                    if (away.X < solid.Size.X && away.Y < solid.Size.Y && away.Z < solid.Size.Z)
                        return true;
                }
        return false;
    }

    static (int, int) TileOf(Vector3 place) => ((int)MathF.Floor(place.X / Tile), (int)MathF.Floor(place.Z / Tile));
}
