namespace CitySim.Traffic;

/// Metres from a car's bumper to the next one on foot who is in its way; without end when nobody is.
public struct TrafficNpcObstacleComponent : IComponent
{
    public float Gap;
}
