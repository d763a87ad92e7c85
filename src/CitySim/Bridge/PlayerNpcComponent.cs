namespace CitySim.Bridge;

/// The car of the traffic that the player could get into now.
public struct PlayerNpcComponent : IComponent, IRemap
{
    public Entity AvailableCar;

    public void Remap(EntityMap map) => AvailableCar = map[AvailableCar];
}
