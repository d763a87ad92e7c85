namespace Engine.Drawing;

/// <summary>Changes the colours and shape of the whole 3D picture. The default values change nothing.</summary>
public sealed class PictureLook
{
    /// <summary>Factor for red, green and blue.</summary>
    public Vector3 Tint { get; set; } = Vector3.One;

    /// <summary>Saturation: 0 is grey, 1 is unchanged.</summary>
    public float Saturation { get; set; } = 1;

    /// <summary>Rotation of the hue in degrees.</summary>
    public float Hue { get; set; }

    /// <summary>Darkness of the picture's corners, from 0 to 1.</summary>
    public float Vignette { get; set; }

    /// <summary>Distortion: above 0 the middle of the picture bulges towards the player, below 0 it moves back.</summary>
    public float Bend { get; set; }

    /// <summary>Strength of the glow around bright areas, from 0 to 1.</summary>
    public float Glow { get; set; }

    /// <summary>Blur of distant objects, from 0 to 1.</summary>
    public float Blur { get; set; }

    /// <summary>Distance in metres at which the blur begins.</summary>
    public float BlurFrom { get; set; } = 2;

    /// <summary>Distance in metres beyond which the blur has its full strength.</summary>
    public float BlurTo { get; set; } = 20;

    /// <summary>Whether the look needs a blurred copy of the picture.</summary>
    internal bool IsSoft => Glow > 0 || Blur > 0;

    /// <summary>Whether the look changes nothing, apart from glow and blur.</summary>
    internal bool IsNeutral => Tint == Vector3.One && Saturation == 1 && Hue == 0 && Vignette == 0 && Bend == 0;

    /// <summary>Moves all values towards those of another look, by a share from 0 to 1.</summary>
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

    /// <summary>Combines hue, saturation and tint into a colour matrix with one row per output colour.</summary>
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
