namespace CitySim.Transit;

/// <summary>A wagon of a train, listed on the first car in their order.</summary>
public struct TrafficWagonElement(Entity entity) : IRemap
{
    public Entity Entity = entity;

    public void Remap(EntityMap map) => Entity = map[Entity];
}
