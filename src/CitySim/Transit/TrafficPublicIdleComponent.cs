namespace CitySim.Transit;

/// What a vehicle of a line does at its stop.
public struct TrafficPublicIdleComponent : IComponent
{
    public StationState StationState;

    /// What was heard of it last.
    public StationState Heard;

    /// When it may go on to the next thing, and since when its doors are open.
    public double DeactivateTime, OpenSince;

    /// The place in the line's way where it has stopped last, or -1.
    public int ServedNode;

    /// Who still gets out here, and who is on his way to the door.
    public int CurrentPedestrianExitCount, Called;

    /// When the next one gets out or is called.
    public double NextTime;
}
