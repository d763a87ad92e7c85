namespace CitySim.Traffic.Avoidance;

/// <summary>Times since which a car has been standing or blocked, in seconds of the game; 0 if it isn't.</summary>
public struct TrafficStuckInfoComponent : IComponent
{
    /// <summary>Time since which the car has been standing.</summary>
    public double StandsSince;

    /// <summary>
    /// Seconds that the standing car has spent before a light that isn't green. They don't count towards its removal.
    /// </summary>
    public double BeforeLight;

    /// <summary>Time since which an obstacle has blocked the car or those ahead of it, as opposed to a red light.</summary>
    public double HeldSince;

    /// <summary>
    /// Time since which the obstacle has annoyed the driver. Nobody is annoyed by those who cross the street or have to wait themselves.
    /// </summary>
    public double AnnoyedSince;

    /// <summary>Place where the blocking began. A car that only creeps and reverses there is still blocked.</summary>
    public Vector3 HeldAt;

    /// <summary>Time since which the car hasn't moved although its driver presses the throttle.</summary>
    public double PushesSince;
}
