namespace CitySim.Traffic;

/// Who drives or stands before a car.
public struct TrafficObstacleComponent : IComponent, IRemap
{
    public Entity ObstacleEntity;

    /// Metres between the bumpers; without end when the way is free as far as it matters.
    public float Gap;

    /// Of the other one.
    public float Speed;

    public void Remap(EntityMap map) => ObstacleEntity = map[ObstacleEntity];
}
