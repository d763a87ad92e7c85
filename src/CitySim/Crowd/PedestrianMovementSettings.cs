namespace CitySim.Crowd;

/// <summary>Speeds of a person in metres per second, and the state of their walking.</summary>
public struct PedestrianMovementSettings : IComponent
{
    public float WalkingValue, RunningValue, CurrentMovementSpeed;

    /// <summary>Seconds for which the person has wanted to walk but hasn't come nearer to the destination.</summary>
    public float HeldUp;

    /// <summary>Current sideways movement to avoid others; positive is to the right.</summary>
    public float Aside;

    /// <summary>Whether a car stands on the destination.</summary>
    public bool IsGoalTaken;

    /// <summary>Intermediate point to which the person walks, or null to walk straight to the destination.</summary>
    public Vector3? SteeringTarget;
}
