namespace Engine.Drawing;

/// <summary>Draws snowflakes, each of which sways on its own path.</summary>
public sealed class Snow : Downfall
{
    /// <summary>Distance in metres by which a flake sways to each side.</summary>
    const float Sway = 0.35f;

    /// <summary>Circles that a flake makes per second.</summary>
    const float Pace = 0.23f;

    static readonly Color32 color = new(250, 252, 255);

    public Snow() : base(3600, new Vector3(0.35f, -1.3f, 0.2f)) => Material = Material.Spot;

    protected override Vector3 Drift(int number, float time)
    {
        var (sin, cos) = MathF.SinCos((time * Pace + number * 0.618f) * MathF.Tau);
        return new Vector3(sin, 0, cos) * Sway;
    }

    protected override void Write(QuadWriter quads, int number, Vector3 at, float distance, float height)
    {
        if (height > 0)
            quads.AddFacing(at, MathF.Max(0.05f, distance * 0.006f), color.WithAlpha((byte)(255 - 10 * distance)), glow: 90);
    }
}
