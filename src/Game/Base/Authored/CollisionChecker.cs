namespace Veyra.Base.Authored;

/// <summary>Clips the outline of an area to a column around the origin, one metre wide and 201 metres high.</summary>
public static class CollisionChecker
{
    /// <summary>The clipping planes. Everything behind one of them is cut off.</summary>
    static readonly System.Numerics.Plane[] sides =
    [
        new(0, 0, 1, .5f), new(0, 0, -1, .5f), new(0, 1, 0, 100.5f), new(0, -1, 0, 100.5f), new(-1, 0, 0, .5f), new(1, 0, 0, .5f),
    ];

    /// <summary>Replaces the corners of the outline by those of the clipped outline.</summary>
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
