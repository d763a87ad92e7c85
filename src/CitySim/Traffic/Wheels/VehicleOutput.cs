namespace CitySim.Traffic.Wheels;

/// On while a car rolls on wheels of its own: what these made of the last physics step.
public struct VehicleOutput : IEnableable
{
    internal CarChassis Chassis;

    /// Where it came to.
    internal LocalTransform Place;

    /// How far each wheel is seen up in the body; see CarLook.
    public readonly Vector4 Lifts => Chassis.Lifts;

    /// Metres a second in the direction in which its driver wants to go.
    public float Speed;
}
