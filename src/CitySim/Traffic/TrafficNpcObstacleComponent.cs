namespace CitySim.Traffic;

/// <summary>The nearest person in a car's way.</summary>
public struct TrafficNpcObstacleComponent : IComponent
{
    /// <summary>Distance in metres from the bumper; infinite if there is no person.</summary>
    public float Gap;

    /// <summary>Whether the person is a pedestrian who uses a crosswalk.</summary>
    public bool UsesCrosswalk;
}
