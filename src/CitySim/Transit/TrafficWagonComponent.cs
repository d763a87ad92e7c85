namespace CitySim.Transit;

/// <summary>Marks a car that is pulled by the first car of a train and makes no decisions.</summary>
public struct TrafficWagonComponent(Entity owner) : IComponent, IRemap
{
    public Entity OwnerEntity = owner;

    /// <summary>Returns the first car of a train, or the car itself if it isn't a wagon.</summary>
    internal static Entity FirstOf(EntityWorld world, Entity car) =>
        world.TryRead<TrafficWagonComponent>(car, out var wagon) ? wagon.OwnerEntity : car;

    public void Remap(EntityMap map) => OwnerEntity = map[OwnerEntity];
}
