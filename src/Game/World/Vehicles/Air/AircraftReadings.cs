namespace Veyra.World.Vehicles;

/// <summary>
/// The readings of an aircraft's instruments. Throttle and fuel are between 0 and 1, and the angle of the flaps is in degrees. A reading is
/// null if the aircraft doesn't have the part.
/// </summary>
public readonly record struct AircraftReadings(float Throttle, bool IsBraking, float? Fuel = null, float? FlapsAngle = null,
    bool? IsGearDown = null);
