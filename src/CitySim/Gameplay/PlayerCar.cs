using CitySim.Police;

namespace CitySim.Gameplay;

/// On the entity of a car that the player has driven. It stands there when he has left it.
public struct PlayerCar(ArcadeVehicleController car) : IComponent
{
    public readonly ArcadeVehicleController Car = car;
    public bool HasDriver = true;

    internal double LeftAt;
}
