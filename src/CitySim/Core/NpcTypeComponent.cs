namespace CitySim.Core;

/// Somebody on foot.
public struct NpcTypeComponent(NpcType type) : IComponent
{
    public NpcType Type = type;
}
