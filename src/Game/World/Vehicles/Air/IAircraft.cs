namespace Veyra.World.Vehicles;

/// <summary>An aircraft that has instruments and can be damaged by an impact.</summary>
public interface IAircraft
{
    /// <summary>What the instruments show now.</summary>
    AircraftReadings Readings { get; }

    /// <summary>Called for an impact at this speed in metres per second. Returns true if the aircraft explodes.</summary>
    bool Hit(float speed);
}
