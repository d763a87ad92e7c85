namespace CitySim.Damage;

/// <summary>The side to which an entity belongs. Entities without this component belong to the city.</summary>
public struct FactionTypeComponent(FactionType value) : IComponent
{
    public FactionType Value = value;
}
