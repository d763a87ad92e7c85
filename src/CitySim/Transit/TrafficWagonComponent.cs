namespace CitySim.Transit;

/// On a car that is pulled: it goes where the first one has been, and decides nothing.
public struct TrafficWagonComponent(Entity owner) : IComponent, IRemap
{
    public Entity OwnerEntity = owner;

    public void Remap(EntityMap map) => OwnerEntity = map[OwnerEntity];
}
