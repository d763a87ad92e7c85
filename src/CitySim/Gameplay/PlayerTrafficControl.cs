using CitySim.Traffic;

namespace CitySim.Gameplay;

/// Somebody rides along in a car of the traffic and tells it the way: it drives by itself to the end of each path, and waits there until
/// he has chosen the next one.
public sealed class PlayerTrafficControl(EntityWorld world)
{
    readonly TrafficCustomPathService service = world.System<TrafficCustomPathService>();
    int chosen;

    public Entity Car { get; private set; }

    /// The paths on which it may go on from the last one that was chosen.
    public ReadOnlySpan<int> Choices => world.Single<RoadMap>().Graph.GetConnectedPaths(chosen);

    /// The one before drives on as others do. False for one that can't be led.
    public bool Take(Entity car)
    {
        if (!world.Exists(car) || !service.SetFollowPath(car, chosen = world.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex))
            return false;
        if (car != Car)
            service.RemoveFollowPath(Car);
        Car = car;
        return true;
    }

    /// False when no way leads there from the last one.
    public bool SetNextDestination(int path)
    {
        if (!Choices.Contains(path) || !service.SetFollowPath(Car, path))
            return false;
        chosen = path;
        return true;
    }
}
