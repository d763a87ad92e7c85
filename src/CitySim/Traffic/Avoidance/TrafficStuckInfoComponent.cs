namespace CitySim.Traffic.Avoidance;

/// For how long a car has been standing, in seconds of the game; 0 while it drives.
public struct TrafficStuckInfoComponent : IComponent
{
    public double StandsSince;

    /// Because somebody is in the way, of it or of those before it, and not because of a light.
    public double HeldSince;

    /// Where that began. Who only creeps and backs off is held all the same.
    public Vector3 HeldAt;

    /// Though its driver presses the throttle.
    public double PushesSince;
}
