namespace CitySim.Traffic.Wheels;

/// <summary>Positions of a driver's pedals, from 0 to 1.</summary>
public struct VehicleInput : IComponent
{
    public float Throttle, Brake;
}
