namespace Engine.Drawing;

/// <summary>An sRGB colour with alpha in four bytes.</summary>
public readonly record struct Color32(byte R, byte G, byte B, byte A = 255)
{
    /// <summary>Returns the opaque colour for 0xRRGGBB.</summary>
    public static Color32 Rgb(int hex) => new((byte)(hex >> 16), (byte)(hex >> 8), (byte)hex);

    public static Color32 Mix(Color32 a, Color32 b, float t) => new(Mix(a.R, b.R, t), Mix(a.G, b.G, t), Mix(a.B, b.B, t), Mix(a.A, b.A, t));

    /// <summary>Returns the colour with its red, green and blue multiplied by a factor.</summary>
    public Color32 Scaled(float factor) => new(Scale(R, factor), Scale(G, factor), Scale(B, factor), A);

    public Color32 WithAlpha(byte alpha) => new(R, G, B, alpha);

    static byte Mix(byte a, byte b, float t) => (byte)MathF.Round(a + (b - a) * Math.Clamp(t, 0, 1));

    static byte Scale(byte value, float factor) => (byte)MathF.Round(Math.Clamp(value * factor, 0, 255));
}
