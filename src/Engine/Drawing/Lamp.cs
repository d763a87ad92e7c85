namespace Engine.Drawing;

/// A small light: a headlight, a fire, a lamp in a room. Hundreds cost nothing to speak of. It lights what lies around
/// it at about its own height; walls don't stop it.
public sealed class Lamp : Component
{
    internal static readonly List<Lamp> Running = [];

    double since;

    public Color32 Color { get; set; } = Color32.Rgb(0xFFD9A0);

    public float Strength { get; set; } = 1;

    /// Metres to where its light ends.
    public float Range { get; set; } = 10;

    /// Below 360 it shines only ahead, within this angle.
    public float Angle { get; set; } = 360;

    /// From the preset High on, while it is one of the two nearest that ask for it.
    public bool HasShadow { get; set; }

    /// Seconds in which it goes out after it came on; 0 for one that stays.
    public float Life { get; set; }

    internal float StrengthNow => Life > 0 ? Strength * MathF.Max(1 - (float)(Time.Now - since) / Life, 0) : Strength;

    /// Linear, as shaders add it.
    internal Vector3 LightNow
    {
        get
        {
            var color = new Vector3(Color.R, Color.G, Color.B) / 255;
            return color * color * StrengthNow;
        }
    }

    /// A flash comes anew.
    public void Restart() => since = Time.Now;

    protected override void OnEnable()
    {
        Restart();
        Running.Add(this);
    }

    protected override void OnDisable() => Running.Remove(this);
}
