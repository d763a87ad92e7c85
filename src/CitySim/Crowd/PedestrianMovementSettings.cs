namespace CitySim.Crowd;

/// In metres a second. Everybody has a pace of his own.
public struct PedestrianMovementSettings : IComponent
{
    public float WalkingValue, RunningValue, CurrentMovementSpeed;

    /// Seconds in which he wanted to go on and came no nearer.
    public float HeldUp;

    /// How far he steps aside for others, to the right above 0.
    public float Aside;

    /// A car stands where he wants to be.
    public bool IsGoalTaken;

    /// Where he goes now instead of straight to his destination.
    public Vector3? SteeringTarget;
}
