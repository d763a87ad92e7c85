namespace City.Vehicles;

/// A wall that runs round a plan, and a lid. Each row takes its points between a lower and an upper plan.
static class Shell
{
    /// T: how far up; Rise: metres more; Inset: metres towards the inside.
    internal readonly record struct Row(float T, float Rise = 0, float Inset = 0);

    /// Height gives that of a row at a place. The last ring is the lid's middle line.
    internal static Vector3[][] Rings(Vector2[] lower, Vector2[] upper, Row[] rows, Func<Vector2, Row, int, float> height, float crown)
    {
        var count = lower.Length;
        var rings = new Vector3[rows.Length + 1][];
        for (var r = 0; r < rows.Length; r++)
        {
            var row = rows[r];
            rings[r] = [.. Enumerable.Range(0, count).Select(i =>
            {
                var place = Vector2.Lerp(lower[i], upper[i], row.T);
                var along = Vector2.Normalize(Vector2.Lerp(lower[(i + 1) % count], upper[(i + 1) % count], row.T)
                    - Vector2.Lerp(lower[(i + count - 1) % count], upper[(i + count - 1) % count], row.T));
                place += new Vector2(along.Y, -along.X) * row.Inset;
                return new Vector3(place.X, height(place, row, r), place.Y);
            })];
        }
        var front = rings[^2].Max(point => point.Z);
        var rear = rings[^2].Min(point => point.Z);
        rings[^1] = [.. rings[^2].Select(point =>
            new Vector3(0, point.Y + crown * Math.Clamp(MathF.Min(front - point.Z, point.Z - rear) * 3, 0, 1), point.Z))];
        return rings;
    }
}
