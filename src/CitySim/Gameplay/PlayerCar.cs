using CitySim.Police;

namespace CitySim.Gameplay;

/// <summary>Marks a car that the player has driven. It stays where the player has left it.</summary>
public struct PlayerCar(ArcadeVehicleController car) : IComponent
{
    public readonly ArcadeVehicleController Car = car;
    public bool HasDriver = true;

    internal double LeftAt;
}
