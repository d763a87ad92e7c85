namespace CitySim.Traffic;

/// <summary>Distance in metres from a car's bumper to the nearest person in its way; infinite if there is none.</summary>
public struct TrafficNpcObstacleComponent : IComponent
{
    public float Gap;
}
