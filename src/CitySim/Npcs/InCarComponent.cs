namespace CitySim.Npcs;

/// <summary>The car of the player in which a person sits.</summary>
public struct InCarComponent(Entity car) : IComponent, IRemap
{
    public Entity Car = car;

    public void Remap(EntityMap map) => Car = map[Car];
}
