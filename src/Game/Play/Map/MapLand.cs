using Engine.Assets;
using Engine.Drawing;

namespace Veyra.Play.Map;

/// <summary>Picture of the land around a scene. The scene is in the middle, and the large map can be moved up to the edge.</summary>
public sealed class MapLand : DataAsset
{
    public Texture? Picture { get; init; }

    /// <summary>Size in metres of the land that the picture shows.</summary>
    public Vector2 Size { get; init; }
}
