namespace Veyra.Base.Framework;

public static class Vector2X
{
    /// <summary>Interpolates each axis by its own factor, limited to 0 to 1.</summary>
    public static Vector2 Lerp(Vector2 from, Vector2 to, float[] t) =>
        from + (to - from) * Vector2.Clamp(new Vector2(t[0], t[1]), Vector2.Zero, Vector2.One);
}
