namespace Veyra.Play.Settings;

/// What one preset sets. A field that a file leaves out is as here.
public sealed class RendererSettingsData
{
    /// Texels along each side of the sun's shadow map. In no preset a power of two: for these, drivers without a graphics card
    /// compile all shaders anew.
    public int shadowResolution = 2016;

    public bool shadowSoftShadows;

    /// Metres to each side for which shadows are exact. Beyond, only houses cast them.
    public float shadowDistance = 64;

    public AntialiasingMode antialiasingMode = AntialiasingMode.FastApproximate;

    /// What is bright shines over its edges.
    public bool enableBloom;

    public bool enableMirrors;

    /// Rings on the water around whoever wades.
    public bool enableRipples;

    /// So many people and cars have an exact shadow.
    public int crispShadowCount;

    /// Glass and paint mirror the houses around.
    public bool enableReflectionProbes;

    /// In metres. No houses are drawn beyond.
    public float farDistance = 1600;

    /// Percent of the smoke, sparks and drops that effects ask for.
    public int qualityParticle = 100;

    /// Of the window's width and height.
    public float scaleRender = 1;

    public FrameRate targetFrameRate = FrameRate.High60;

    /// Levels of detail reach this much farther.
    public float lodBias = 1;

    /// Metres: people and cars are never shown more finely than from so far away.
    public float closestDetail;

    /// Over it, things look for their level again.
    public float lodGroupTimeStrength = 3;

    /// While there is no detail, this is the last layer of cells that is drawn.
    public int updateOnlyMaxHLodLayer = 8;

    public bool isUpdateLodContent = true;
    public bool openShadowRender = true;

    /// So many blocks of colliders stay in memory.
    public int maxBlockCountToGC = 100;
}
