namespace CitySim.Core;

/// <summary>Marks an entity as a person on foot and says which kind.</summary>
public struct NpcTypeComponent(NpcType type) : IComponent
{
    public NpcType Type = type;
}
