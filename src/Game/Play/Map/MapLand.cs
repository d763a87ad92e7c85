using Engine.Assets;
using Engine.Drawing;

namespace Veyra.Play.Map;

/// What lies around a scene, in its middle the scene itself: so far the large map goes on.
public sealed class MapLand : DataAsset
{
    public Texture? Picture { get; init; }

    /// Metres.
    public Vector2 Size { get; init; }
}
