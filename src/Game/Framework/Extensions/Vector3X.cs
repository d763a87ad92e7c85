using System.Numerics;

namespace Veyra.Framework.Extension;

public static class Vector3X
{
    public static readonly Vector3 MaxValue = new(float.MaxValue), MinValue = new(float.MinValue);

    /// Stands for no vector at all.
    public static readonly Vector3 NullValue = MaxValue;

    public static void Copy(this ref Vector3 dest, Vector3 src, bool includeZ) => dest = includeZ ? src : src with { Z = dest.Z };

    /// As many components as there are coordinates, from x on; the others stay.
    public static void Set(this ref Vector3 v, params float[] coords) => v = With(v, coords);

    /// Each axis has its own share of the way, from 0 to 1.
    public static Vector3 Lerp(Vector3 from, Vector3 to, float[] t) => LerpUnclamped(from, to, [.. t.Select(static share => Math.Clamp(share, 0, 1))]);

    public static Vector3 LerpUnclamped(Vector3 from, Vector3 to, float[] t) => from + (to - from) * new Vector3(t);

    public static Vector3 LerpUnclampedBySame(Vector3 from, Vector3 to, float t) => from + (to - from) * t;

    /// Angles in degrees, each the shorter way round.
    public static Vector3 LerpAngle(Vector3 from, Vector3 to, float t)
    {
        t = Math.Clamp(t, 0, 1);
        return new Vector3(Turn(from.X, to.X), Turn(from.Y, to.Y), Turn(from.Z, to.Z));

        float Turn(float start, float end)
        {
            var way = end - start;
            way -= MathF.Floor(way / 360) * 360;
            return start + (way > 180 ? way - 360 : way) * t;
        }
    }

    internal static Vector3 With(Vector3 v, float[] coords)
    {
        if (coords.Length > 3)
            throw new ArgumentException("Vector3 has only three dimensions");
        for (var i = 0; i < coords.Length; i++)
            v[i] = coords[i];
        return v;
    }
}
