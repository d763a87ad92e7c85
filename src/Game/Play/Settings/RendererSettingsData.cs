namespace Veyra.Play.Settings;

/// <summary>Settings of a quality preset. The values here are the defaults for fields that the configuration file leaves out.</summary>
public sealed class RendererSettingsData
{
    /// <summary>
    /// Width and height of the sun's shadow map in texels. It is never a power of two, because software renderers would compile all shaders
    /// again for those.
    /// </summary>
    public int shadowResolution = 2016;

    public bool shadowSoftShadows;

    /// <summary>Distance in metres up to which all objects cast precise shadows. Beyond it, only buildings cast shadows.</summary>
    public float shadowDistance = 64;

    public AntialiasingMode antialiasingMode = AntialiasingMode.FastApproximate;

    /// <summary>Whether bright areas glow.</summary>
    public bool enableBloom;

    public bool enableMirrors;

    /// <summary>Whether people who wade cause ripples on the water.</summary>
    public bool enableRipples;

    /// <summary>Greatest number of people and cars with a precise shadow of their own.</summary>
    public int crispShadowCount;

    /// <summary>Whether glass and paint reflect the buildings around them.</summary>
    public bool enableReflectionProbes;

    /// <summary>Distance in metres beyond which no buildings are drawn.</summary>
    public float farDistance = 1600;

    /// <summary>Percentage of particles that effects show.</summary>
    public int qualityParticle = 100;

    /// <summary>Size of the rendered picture as a fraction of the window's width and height.</summary>
    public float scaleRender = 1;

    public FrameRate targetFrameRate = FrameRate.High60;

    /// <summary>Factor for the distances at which objects switch to a lower level of detail.</summary>
    public float lodBias = 1;

    /// <summary>Distance in metres: closer people and cars are drawn with no more detail than they have there.</summary>
    public float closestDetail;

    /// <summary>Objects check their level of detail less often the larger this is.</summary>
    public float lodGroupTimeStrength = 3;

    /// <summary>Index of the finest layer of city cells that is drawn while <see cref="isUpdateLodContent"/> is false.</summary>
    public int updateOnlyMaxHLodLayer = 8;

    public bool isUpdateLodContent = true;
    public bool openShadowRender = true;

    /// <summary>Number of blocks of colliders above which unused ones are unloaded.</summary>
    public int maxBlockCountToGC = 100;
}
