namespace CitySim.Npcs;

/// On whoever sits in a car of the player: he is where it is.
public struct InCarComponent(Entity car) : IComponent, IRemap
{
    public Entity Car = car;

    public void Remap(EntityMap map) => Car = map[Car];
}
