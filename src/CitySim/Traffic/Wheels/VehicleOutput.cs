namespace CitySim.Traffic.Wheels;

/// <summary>Result of the last physics step for a car on physical wheels. Switched off while the car glides.</summary>
public struct VehicleOutput : IEnableable
{
    internal CarChassis Chassis;

    /// <summary>Pose of the car after the step.</summary>
    internal LocalTransform Place;

    /// <summary>Height of each wheel in the body; see <see cref="CarLook.Lifts"/>.</summary>
    public readonly Vector4 Lifts => Chassis.Lifts;

    /// <summary>Speed in metres per second in the direction in which the driver wants to go.</summary>
    public float Speed;
}
