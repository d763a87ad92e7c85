namespace Veyra.World.Vehicles;

/// <summary>Settings and parts of a boat, set in its template.</summary>
public sealed class BoatConfigHolder : Component
{
    public BoatEngine? boatEngine;
    public FloatingObject? floatingObject;

    public Transform? SteeringWheel;

    /// <summary>Angle of the steering wheel in degrees at full steering.</summary>
    public float steeringWheelAngleMultiplier = 120;

    /// <summary>Rate of the steering wheel, in full deflections per second.</summary>
    public float steeringWheelSensitivity = 5;

    /// <summary>Rate of the steering, in full deflections per second.</summary>
    public float steeringSensitivity = 1.6f;

    /// <summary>Maximum speed in metres per second.</summary>
    public float maxSpeed = 17;
}
