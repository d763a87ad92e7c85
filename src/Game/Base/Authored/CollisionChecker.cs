namespace Veyra.Base.Authored;

/// Cuts the outline of an area to the cell of one metre around the origin.
public static class CollisionChecker
{
    /// What lies behind one of them is cut off.
    static readonly System.Numerics.Plane[] sides =
    [
        new(0, 0, 1, .5f), new(0, 0, -1, .5f), new(0, 1, 0, 100.5f), new(0, -1, 0, 100.5f), new(-1, 0, 0, .5f), new(1, 0, 0, .5f),
    ];

    /// The corners, in place of those that were there.
    public static void CheckCollision(List<Vector3> corners)
    {
        var kept = new List<Vector3>();
        foreach (var side in sides)
        {
            for (var i = 0; i < corners.Count; i++)
            {
                var (from, to) = (corners[i], corners[(i + 1) % corners.Count]);
                var (before, after) = (System.Numerics.Plane.DotCoordinate(side, from), System.Numerics.Plane.DotCoordinate(side, to));
                if (before > 0)
                    kept.Add(from);
                if (before > 0 != after > 0)
                    kept.Add(Vector3.Lerp(from, to, before / (before - after)));
            }
            corners.Clear();
            corners.AddRange(kept);
            kept.Clear();
        }
    }
}
