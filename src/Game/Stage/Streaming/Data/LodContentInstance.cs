namespace Veyra.Stage.Streaming;

public sealed class LodContentInstance
{
    public List<EntityInstance> instances = [];
    public List<PrefabInstance> prefabs = [];

    /// <summary>Size on the screen, as a fraction of its height, below which the next level is used.</summary>
    public float screenRelativeTransitionHeight;
}
