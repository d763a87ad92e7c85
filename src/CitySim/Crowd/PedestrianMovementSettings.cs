namespace CitySim.Crowd;

/// In metres a second. Everybody has a pace of his own.
public struct PedestrianMovementSettings : IComponent
{
    public float WalkingValue, RunningValue, CurrentMovementSpeed;

    /// Seconds in which he wanted to go on and came no nearer.
    public float HeldUp;

    /// Where he goes now instead of straight to his destination.
    public Vector3? SteeringTarget;
}
