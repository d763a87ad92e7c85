namespace CitySim.Transit;

/// A car that the first one of a train pulls, in their order.
public struct TrafficWagonElement(Entity entity) : IRemap
{
    public Entity Entity = entity;

    public void Remap(EntityMap map) => Entity = map[Entity];
}
