namespace CitySim.Traffic;

/// Whether a car may drive into the crossroad before it.
public struct TrafficCrossingComponent : IComponent
{
    /// The path onto which it may drive, or -1.
    public int Allowed;

    /// Since when it waits, in seconds of the game; 0 while it doesn't.
    public double Since;
}
