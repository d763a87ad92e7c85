namespace CitySim.Transit;

/// On a car that is pulled: it goes where the first one has been, and decides nothing.
public struct TrafficWagonComponent(Entity owner) : IComponent, IRemap
{
    public Entity OwnerEntity = owner;

    /// The first car of its train. Any other car is one of its own.
    internal static Entity FirstOf(EntityWorld world, Entity car) =>
        world.TryRead<TrafficWagonComponent>(car, out var wagon) ? wagon.OwnerEntity : car;

    public void Remap(EntityMap map) => OwnerEntity = map[OwnerEntity];
}
