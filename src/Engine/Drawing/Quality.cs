namespace Engine.Drawing;

/// What may be traded for speed.
public sealed record Quality(string Name)
{
    /// For computers without a graphics card, where every pixel is work for the processor.
    public static readonly Quality Low = new("Low")
        { RenderScale = 0.75f, ShadowMapSize = 1536, ShadowTaps = 1, Detail = 0.65f, Closest = 6.1f, Particles = 0.7f };

    public static readonly Quality Medium = new("Medium") { ShadowTaps = 4, Glow = true, Mirrors = true, Ripples = true };

    public static readonly Quality High = Medium with { Name = "High", RenderScale = 2, Detail = 1.5f, CrispShadows = 4, Probes = true };

    public static readonly IReadOnlyList<Quality> Presets = [Low, Medium, High];

    /// Of the window's width and height, for the 3D picture. The interface is always sharp.
    public float RenderScale { get; init; } = 1;

    public int ShadowMapSize { get; init; } = 2048;

    /// 1 or 4.
    public int ShadowTaps { get; init; } = 1;

    /// Metres to each side of the place on which the shadow map is centred.
    public float ShadowDistance { get; init; } = 64;

    /// Share of the particles that effects ask for.
    public float Particles { get; init; } = 1;

    /// Levels of detail reach this much farther.
    public float Detail { get; init; } = 1;

    /// Metres: whoever or whatever moves is never shown more finely than from so far away.
    public float Closest { get; init; }

    public bool SmoothEdges { get; init; } = true;

    /// Whether what is bright shines over its edges, and looks may blur what is far away.
    public bool Glow { get; init; }

    public bool Mirrors { get; init; }

    /// Rings on the water around whoever wades.
    public bool Ripples { get; init; }

    /// So many people and cars have an exact shadow of their own, four at most. Above 0, lamps cast shadows, too.
    public int CrispShadows { get; init; }

    /// Whether glass, paint and wet ground mirror the houses around, and not the sky alone.
    public bool Probes { get; init; }

    /// Whether shaders that were compiled for one of them serve the other as well.
    public bool SharesShadersWith(Quality other) => (ShadowTaps > 1, CrispShadows > 0, Ripples, Probes)
        == (other.ShadowTaps > 1, other.CrispShadows > 0, other.Ripples, other.Probes);
}
