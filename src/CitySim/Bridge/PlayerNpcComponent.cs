namespace CitySim.Bridge;

/// <summary>The car of the traffic that the player could enter now.</summary>
public struct PlayerNpcComponent : IComponent, IRemap
{
    public Entity AvailableCar;

    public void Remap(EntityMap map) => AvailableCar = map[AvailableCar];
}
