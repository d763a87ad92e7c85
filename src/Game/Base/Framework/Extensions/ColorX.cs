namespace Veyra.Base.Framework;

public static class ColorX
{
    /// <summary>Interpolates red, green, blue and alpha by a factor each, limited to 0 to 1.</summary>
    public static Color Lerp(Color from, Color to, float[] t)
    {
        return new Color(Mix(from.R, to.R, t[0]), Mix(from.G, to.G, t[1]), Mix(from.B, to.B, t[2]), Mix(from.A, to.A, t[3]));

        static float Mix(float a, float b, float t) => a + (b - a) * Math.Clamp(t, 0, 1);
    }
}
