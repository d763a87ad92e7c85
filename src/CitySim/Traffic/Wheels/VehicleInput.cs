namespace CitySim.Traffic.Wheels;

/// How far a driver presses his pedals, from 0 to 1.
public struct VehicleInput : IComponent
{
    public float Throttle, Brake;
}
