namespace CitySim.Traffic;

/// How a car moves in the present step, for whoever moves it.
public struct TrafficMovementComponent : IComponent
{
    public Vector3 LinearVelocity;

    /// Radians a second about the upright axis, to the right above 0.
    public float Turning;

    public Quaternion CurrentCalculatedRotation;

    /// Of the front wheels, in radians to the right.
    public float SteeringAngle;

    public bool IsBackwards;

    /// Radians that the wheels have rolled.
    public float Rolled;
}
