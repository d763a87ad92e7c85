namespace Engine.Drawing;

/// A small light: a headlight, a fire, a lamp in a room. Hundreds cost nothing to speak of. It lights what lies around
/// it at about its own height; walls don't stop it.
public sealed class Lamp : Component
{
    internal static readonly List<Lamp> Running = [];

    public Color32 Color { get; set; } = Color32.Rgb(0xFFD9A0);

    public float Strength { get; set; } = 1;

    /// Metres to where its light ends.
    public float Range { get; set; } = 10;

    /// Below 360 it shines only ahead, within this angle.
    public float Angle { get; set; } = 360;

    protected override void OnEnable() => Running.Add(this);

    protected override void OnDisable() => Running.Remove(this);
}
