namespace CitySim.Traffic.Avoidance;

/// How a car gets out of the way of others.
public struct TrafficAvoidanceComponent : IComponent
{
    public AvoidanceState State;

    /// When it gives up what it is doing, in seconds of the game.
    public double Until;

    /// Metres that it leaves to who stands in its way, so that it can get round him; 0 for no more than to others.
    public float Room;

    /// Metres for which it backs up at least, and where it began to.
    public float Way;

    public Vector3 From;
}
