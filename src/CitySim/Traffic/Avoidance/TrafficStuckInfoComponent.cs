namespace CitySim.Traffic.Avoidance;

/// For how long a car has been standing, in seconds of the game; 0 while it drives.
public struct TrafficStuckInfoComponent : IComponent
{
    public double StandsSince;

    /// Of that, seconds before a light that isn't green, or a closed crossing. They are no reason to take a car away.
    public double BeforeLight;

    /// Because somebody is in the way, of it or of those before it, and not because of a light.
    public double HeldSince;

    /// Where that began. Who only creeps and backs off is held all the same.
    public Vector3 HeldAt;

    /// Though its driver presses the throttle.
    public double PushesSince;
}
