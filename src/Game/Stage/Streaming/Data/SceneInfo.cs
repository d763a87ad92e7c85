using Engine.Assets;

namespace Veyra.Stage.Streaming;

/// What the streaming system must know of a scene before anything else.
public sealed class SceneInfo : DataAsset
{
    /// The lower left corner. The world lies around the origin, so this only informs.
    public int[] leftPosition = [];

    /// Metres along each side of the square world: a power of two.
    public int width;
}
