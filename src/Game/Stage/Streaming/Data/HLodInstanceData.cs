/*
 * Holds the meshes that HLodBlock registers and releases together as one cell.
 */
namespace Veyra.Stage.Streaming;

public sealed class HLodInstanceData
{
    public List<EntityInstance> instances = [];
}
