namespace Veyra.Base.Framework;

public static class Vector4X
{
    /// <summary>Interpolates each component by its own factor, which isn't limited.</summary>
    public static Vector4 Lerp(Vector4 from, Vector4 to, float[] t) => from + (to - from) * new Vector4(t[0], t[1], t[2], t[3]);
}
