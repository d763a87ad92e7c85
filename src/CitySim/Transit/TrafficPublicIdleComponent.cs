namespace CitySim.Transit;

public struct TrafficPublicIdleComponent : IComponent
{
    public StationState StationState;

    /// When it goes on to the next thing, and since when its doors are open.
    public double DeactivateTime, OpenSince;

    /// The place in the line's way where it has stopped last, or -1.
    public int ServedNode;

    /// Who still gets out here, and when the next one does.
    public int CurrentPedestrianExitCount;
    public double NextExitTime;
}
