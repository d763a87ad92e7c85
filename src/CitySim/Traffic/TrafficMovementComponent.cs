namespace CitySim.Traffic;

/// <summary>Movement of a car in the current physics step.</summary>
public struct TrafficMovementComponent : IComponent
{
    public Vector3 LinearVelocity;

    /// <summary>Turning rate in radians per second around the vertical axis; positive to the right.</summary>
    public float Turning;

    public Quaternion CurrentCalculatedRotation;

    /// <summary>Steering angle of the front wheels in radians; positive to the right.</summary>
    public float SteeringAngle;

    public bool IsBackwards;

    /// <summary>Rotation of the wheels in radians.</summary>
    public float Rolled;
}
