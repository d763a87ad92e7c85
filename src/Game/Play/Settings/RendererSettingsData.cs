namespace Veyra.Play.Settings;

/// <summary>The settings of one quality preset. A field that the preset's file leaves out has the default given here.</summary>
public sealed class RendererSettingsData
{
    /// <summary>
    /// Width and height of the sun's shadow map, in texels. Avoid powers of two: drivers without a graphics card recompile all shaders for
    /// them.
    /// </summary>
    public int shadowResolution = 2016;

    public bool shadowSoftShadows;

    /// <summary>Distance in metres up to which everything casts a shadow. Beyond, only buildings do.</summary>
    public float shadowDistance = 64;

    public AntialiasingMode antialiasingMode = AntialiasingMode.FastApproximate;

    /// <summary>Draws a glow around bright surfaces.</summary>
    public bool enableBloom;

    public bool enableMirrors;

    /// <summary>Draws ripples on the water around people who wade.</summary>
    public bool enableRipples;

    /// <summary>Number of people and cars that get a detailed shadow of their own.</summary>
    public int crispShadowCount;

    /// <summary>Lets glass and car paint reflect the buildings around them.</summary>
    public bool enableReflectionProbes;

    /// <summary>Distance in metres beyond which no buildings are drawn.</summary>
    public float farDistance = 1600;

    /// <summary>Number of particles that an effect shows, in percent of the number in the effect's own settings.</summary>
    public int qualityParticle = 100;

    /// <summary>Resolution of the picture as a fraction of the window's width and height.</summary>
    public float scaleRender = 1;

    public FrameRate targetFrameRate = FrameRate.High60;

    /// <summary>Factor for the distances at which levels of detail change.</summary>
    public float lodBias = 1;

    /// <summary>
    /// Distance in metres. People and cars that are nearer than this are drawn with the same level of detail as those at this distance.
    /// </summary>
    public float closestDetail;

    /// <summary>Factor for the time between two checks of an object's level of detail.</summary>
    public float lodGroupTimeStrength = 3;

    /// <summary>
    /// Last layer of combined meshes that is drawn while <see cref="isUpdateLodContent"/> is false. Single objects with all details aren't
    /// drawn then.
    /// </summary>
    public int updateOnlyMaxHLodLayer = 8;

    public bool isUpdateLodContent = true;
    public bool openShadowRender = true;

    /// <summary>Number of loaded collider blocks above which distant ones are unloaded.</summary>
    public int maxBlockCountToGC = 100;
}
