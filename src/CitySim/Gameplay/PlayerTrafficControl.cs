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

    /// Brings a car of that model onto the road, and takes it. False when there is no such model, or no such place.
    public bool Spawn(int model, int path, float progress)
    {
        var roads = world.Single<RoadMap>();
        if (PlayerCarSpawner.FindTemplate(world, model) is not { IsNone: false } template || (uint)path >= (uint)roads.Graph.Count)
            return false;
        var place = roads.PlaceAt(path, progress);
        var car = world.Instantiate(template);
        world.Write<LocalTransform>(car) = new LocalTransform(place.Position, Angles.Looking(place.Direction, Vector3.UnitY));
        world.Write<PreviousTransform>(car) = new PreviousTransform(place.Position, world.Read<LocalTransform>(car).Rotation);
        world.Write<TrafficPathComponent>(car) = roads.PathAt(place);
        return Take(car);
    }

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
