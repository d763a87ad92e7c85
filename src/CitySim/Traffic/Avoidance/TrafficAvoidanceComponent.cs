namespace CitySim.Traffic.Avoidance;

/// How a car gets out of the way of others.
public struct TrafficAvoidanceComponent : IComponent
{
    public AvoidanceState State;

    /// When it gives up what it is doing, in seconds of the game.
    public double Until;

    /// Where it began to back up.
    public Vector3 From;
}
