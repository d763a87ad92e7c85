using Engine.Assets;

namespace Veyra.Stage.Streaming;

/// <summary>Size of a streamed scene. It is loaded before all other data.</summary>
public sealed class SceneInfo : DataAsset
{
    /// <summary>Lower left corner of the world. For information only, because the world is always centred on the origin.</summary>
    public int[] leftPosition = [];

    /// <summary>Length of each side of the world in metres. Must be a power of two.</summary>
    public int width;
}
