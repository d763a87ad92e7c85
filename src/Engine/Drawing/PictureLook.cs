namespace Engine.Drawing;

/// What is done to the colours and the shape of the whole 3D picture. As it is made, it changes nothing.
public sealed class PictureLook
{
    /// Colours are multiplied with it.
    public Vector3 Tint { get; set; } = Vector3.One;

    /// 0 is grey.
    public float Saturation { get; set; } = 1;

    /// Degrees by which colours are turned.
    public float Hue { get; set; }

    /// How dark the corners are, from 0 to 1.
    public float Vignette { get; set; }

    /// Above 0 the middle bulges towards the eye, below 0 it draws back.
    public float Bend { get; set; }

    /// How much what is bright shines over its edges, from 0 to 1.
    public float Glow { get; set; }

    /// How blurred things are from so many metres on, from 0 to 1; before that they grow sharper towards the eye.
    public float Blur { get; set; }

    public float BlurFrom { get; set; } = 2;

    public float BlurTo { get; set; } = 20;

    /// Whether it needs a blurred copy of the picture.
    internal bool IsSoft => Glow > 0 || Blur > 0;

    /// But for glow and blur.
    internal bool IsNeutral => Tint == Vector3.One && Saturation == 1 && Hue == 0 && Vignette == 0 && Bend == 0;

    /// Goes a share of the way to another one.
    public void Approach(PictureLook other, float share)
    {
        Tint = Vector3.Lerp(Tint, other.Tint, share);
        Saturation = float.Lerp(Saturation, other.Saturation, share);
        Hue = float.Lerp(Hue, other.Hue, share);
        Vignette = float.Lerp(Vignette, other.Vignette, share);
        Bend = float.Lerp(Bend, other.Bend, share);
        Glow = float.Lerp(Glow, other.Glow, share);
        Blur = float.Lerp(Blur, other.Blur, share);
        BlurFrom = float.Lerp(BlurFrom, other.BlurFrom, share);
        BlurTo = float.Lerp(BlurTo, other.BlurTo, share);
    }

    /// Hue, saturation and tint in one: each row makes one colour of the picture from the three that it has.
    internal void Mix(Span<Vector4> rows)
    {
        var grey = new Vector3(.3f, .59f, .11f);
        var (sin, cos) = MathF.SinCos(Hue * Angles.ToRadians);
        var turn = sin / MathF.Sqrt(3);
        var same = (1 - cos) / 3;
        for (var i = 0; i < 3; i++)
        {
            var turned = new Vector3(same);
            turned[i] += cos;
            turned[(i + 1) % 3] -= turn;
            turned[(i + 2) % 3] += turn;
            rows[i] = new Vector4(Vector3.Lerp(grey, turned, Saturation) * Tint[i], 0);
        }
    }
}
