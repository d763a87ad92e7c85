namespace City.Vehicles;

/// <summary>Makes the points of a wall around a plan, with a lid. Each row lies between a lower and an upper plan.</summary>
static class Shell
{
    /// <summary>
    /// A row of points. <c>T</c> is its position between the lower plan (0) and the upper one (1), <c>Rise</c> its shift upwards and
    /// <c>Inset</c> its shift inwards in metres.
    /// </summary>
    internal readonly record struct Row(float T, float Rise = 0, float Inset = 0);

    /// <summary>
    /// Returns the rings of points. <paramref name="height"/> returns the height of a row at a place. The last ring is the middle line of
    /// the lid.
    /// </summary>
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
