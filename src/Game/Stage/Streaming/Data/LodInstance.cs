using Engine.Assets;

namespace Veyra.Stage.Streaming;

/// <summary>The content of a tile of 64 × 64 metres.</summary>
public sealed class LodInstance : DataAsset
{
    public List<LodGroupInstance> instances = [];
    public List<ColliderInstance> colliders = [];
    public List<LightInstance> lights = [];

    /// <summary>Objects that cast shadows. If the list is empty, the colliders cast them.</summary>
    public List<ShadowInstance> shadows = [];
}
