namespace Veyra.Stage.Streaming;

public sealed class OccluderSettings
{
    public int occluderLayers = Layers.All;

    /// On each box: the middle and its corners.
    public int samplePoints = 9;

    /// The share of them that must be hidden.
    public float occlusionThreshold = 1;

    /// Rays in one frame. Boxes beyond them count as seen.
    public int mostRays = 10_000;
}
