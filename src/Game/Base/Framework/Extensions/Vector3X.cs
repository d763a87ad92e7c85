namespace Veyra.Base.Framework;

/// <summary>Interpolates vectors with a factor for each axis, and sets some of their components.</summary>
public static class Vector3X
{
    public static readonly Vector3 MaxValue = new(float.MaxValue), MinValue = new(float.MinValue), NullValue = MaxValue;

    public static void Copy(ref Vector3 dest, Vector3 src, bool includeZ) => dest = includeZ ? src : src with { Z = dest.Z };

    /// <summary>Replaces the first components of a vector. Throws if there are more than three.</summary>
    public static void Set(ref Vector3 v, float[] coords)
    {
        if (coords.Length > 3)
            throw new ArgumentException("Vector3 has only three dimensions");
        for (var i = 0; i < coords.Length; i++)
            v[i] = coords[i];
    }

    /// <summary>Interpolates each axis by its own factor, limited to 0 to 1.</summary>
    public static Vector3 Lerp(Vector3 from, Vector3 to, float[] t) =>
        from + (to - from) * Vector3.Clamp(new Vector3(t[0], t[1], t[2]), Vector3.Zero, Vector3.One);

    public static Vector3 LerpUnclamped(Vector3 from, Vector3 to, float[] t) => from + (to - from) * new Vector3(t[0], t[1], t[2]);

    public static Vector3 LerpUnclampedBySame(Vector3 from, Vector3 to, float t) => from + (to - from) * t;

    /// <summary>Interpolates angles in degrees the shorter way. The result may lie outside of 0 to 360.</summary>
    public static Vector3 LerpAngle(Vector3 from, Vector3 to, float t)
    {
        var way = new Vector3(Angles.Difference(from.X, to.X), Angles.Difference(from.Y, to.Y), Angles.Difference(from.Z, to.Z));
        return from + way * Math.Clamp(t, 0, 1);
    }
}
