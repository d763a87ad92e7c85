namespace Veyra.Stage.Streaming;

public sealed class OccluderSettings
{
    public int occluderLayers = Layers.All;

    /// <summary>Number of points tested per box: its centre and its corners.</summary>
    public int samplePoints = 9;

    /// <summary>Fraction of a box's tested points that must be hidden for the box to count as hidden.</summary>
    public float occlusionThreshold = 1;

    /// <summary>Maximum number of rays per frame. Boxes that aren't tested count as visible.</summary>
    public int mostRays = 10_000;
}
