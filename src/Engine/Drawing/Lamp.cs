namespace Engine.Drawing;

/// <summary>
/// A small light, such as a headlight, a fire or a lamp in a room. It lights what is around it at about its own height, and isn't blocked
/// by walls. Hundreds of lamps cost little.
/// </summary>
public sealed class Lamp : Component
{
    internal static readonly List<Lamp> Running = [];

    double since;

    public Color32 Color { get; set; } = Color32.Rgb(0xFFD9A0);

    public float Strength { get; set; } = 1;

    /// <summary>Distance in metres at which the light ends.</summary>
    public float Range { get; set; } = 10;

    /// <summary>Angle in degrees of the light's cone around the forward axis; 360 for light in all directions.</summary>
    public float Angle { get; set; } = 360;

    /// <summary>
    /// Whether the lamp asks for shadows. From the preset High on, the two nearest such lamps get them if they light all directions.
    /// </summary>
    public bool HasShadow { get; set; }

    /// <summary>Seconds in which the light fades out after it was enabled; 0 for a permanent light.</summary>
    public float Life { get; set; }

    internal float StrengthNow => Life > 0 ? Strength * MathF.Max(1 - (float)(Time.Now - since) / Life, 0) : Strength;

    /// <summary>Current colour times strength, as linear light.</summary>
    internal Vector3 LightNow
    {
        get
        {
            var color = new Vector3(Color.R, Color.G, Color.B) / 255;
            return color * color * StrengthNow;
        }
    }

    /// <summary>Restarts the fading of a lamp with a limited life.</summary>
    public void Restart() => since = Time.Now;

    protected override void OnEnable()
    {
        Restart();
        Running.Add(this);
    }

    protected override void OnDisable() => Running.Remove(this);
}
