namespace Veyra.World.Streaming;

public sealed class HLodInstanceData
{
    public List<EntityInstance> instances = [];
}
