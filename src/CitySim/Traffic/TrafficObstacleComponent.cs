namespace CitySim.Traffic;

/// <summary>The next vehicle on a car's way.</summary>
public struct TrafficObstacleComponent : IComponent, IRemap
{
    public Entity ObstacleEntity;

    /// <summary>Distance in metres between the bumpers; infinite if nothing relevant is ahead.</summary>
    public float Gap;

    /// <summary>Speed of the other vehicle in metres per second.</summary>
    public float Speed;

    public void Remap(EntityMap map) => ObstacleEntity = map[ObstacleEntity];
}
