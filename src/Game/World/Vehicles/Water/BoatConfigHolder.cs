namespace Veyra.World.Vehicles;

/// What a boat moves by. Set on its template.
public sealed class BoatConfigHolder : Component
{
    public BoatEngine? boatEngine;
    public FloatingObject? floatingObject;

    public Transform? SteeringWheel;

    /// Degrees of the wheel at full helm, and how fast it gets there.
    public float steeringWheelAngleMultiplier = 120, steeringWheelSensitivity = 5;

    /// Full helms a second.
    public float steeringSensitivity = 1.6f;

    /// Metres a second, as its dial knows it.
    public float maxSpeed = 17;
}
