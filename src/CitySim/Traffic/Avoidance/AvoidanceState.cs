namespace CitySim.Traffic.Avoidance;

public enum AvoidanceState
{
    Default,

    /// It backs up.
    WaitingForBackwardDestination,

    /// It has made room, and lets the others go first.
    Yielding,
}
