using Engine.Assets;

namespace Veyra.Stage.Streaming;

/// All that stands in a tile of 64 m.
public sealed class LodInstance : DataAsset
{
    public List<LodGroupInstance> instances = [];
    public List<ColliderInstance> colliders = [];
    public List<LightInstance> lights = [];

    /// When it is empty, the colliders cast the shadows.
    public List<ShadowInstance> shadows = [];
}
