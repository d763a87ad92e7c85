/*
 * Holds the instances that HLodBlock registers and unregisters together.
 */
namespace Veyra.WorldScene;

public sealed class HLodInstanceData
{
    public List<EntityInstance> instances = [];
}
