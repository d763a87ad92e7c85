namespace Veyra.Stage.Streaming;

public sealed class LodContentInstance
{
    public List<EntityInstance> instances = [];
    public List<PrefabInstance> prefabs = [];

    /// Below this share of the screen's height the next level takes over.
    public float screenRelativeTransitionHeight;
}
