namespace Engine.Drawing;

/// <summary>A preset that trades picture quality for speed.</summary>
public sealed record Quality(string Name)
{
    /// <summary>For computers without a graphics card, where the processor draws every pixel.</summary>
    public static readonly Quality Low = new("Low")
        { RenderScale = 0.75f, ShadowMapSize = 1536, ShadowTaps = 1, Detail = 0.65f, Closest = 6.1f, Particles = 0.7f };

    public static readonly Quality Medium = new("Medium") { ShadowTaps = 4, Glow = true, Mirrors = true, Ripples = true };

    public static readonly Quality High = Medium with { Name = "High", RenderScale = 2, Detail = 1.5f, CrispShadows = 4, Probes = true };

    public static readonly IReadOnlyList<Quality> Presets = [Low, Medium, High];

    /// <summary>Scale of the 3D picture's width and height relative to the window. The interface always has full resolution.</summary>
    public float RenderScale { get; init; } = 1;

    public int ShadowMapSize { get; init; } = 2048;

    /// <summary>Samples per shadow lookup: 1 or 4.</summary>
    public int ShadowTaps { get; init; } = 1;

    /// <summary>Metres from the centre of the shadow map to its sides.</summary>
    public float ShadowDistance { get; init; } = 64;

    /// <summary>Factor for the number of particles.</summary>
    public float Particles { get; init; } = 1;

    /// <summary>Factor for the distances of levels of detail.</summary>
    public float Detail { get; init; } = 1;

    /// <summary>Moving copies that are nearer than this distance in metres are drawn with the level of detail for this distance.</summary>
    public float Closest { get; init; }

    public bool SmoothEdges { get; init; } = true;

    /// <summary>Whether bright areas glow, and looks may blur distant objects.</summary>
    public bool Glow { get; init; }

    public bool Mirrors { get; init; }

    /// <summary>Whether people who wade through water make rings on it.</summary>
    public bool Ripples { get; init; }

    /// <summary>Number of people and cars with an exact shadow of their own, up to four. Above 0, lamps cast shadows too.</summary>
    public int CrispShadows { get; init; }

    /// <summary>Whether glass, paint and wet ground mirror the surrounding houses in addition to the sky.</summary>
    public bool Probes { get; init; }

    /// <summary>Returns whether both presets use the same compiled shaders.</summary>
    public bool SharesShadersWith(Quality other) => (ShadowTaps > 1, CrispShadows > 0, Ripples, Probes)
        == (other.ShadowTaps > 1, other.CrispShadows > 0, other.Ripples, other.Probes);
}
