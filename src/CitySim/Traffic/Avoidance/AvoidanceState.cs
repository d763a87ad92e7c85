namespace CitySim.Traffic.Avoidance;

public enum AvoidanceState
{
    Default,

    /// <summary>The car reverses to make room.</summary>
    WaitingForBackwardDestination,

    /// <summary>The car has made room and lets the others go first.</summary>
    Yielding,
}
