using CitySim.Traffic;

namespace CitySim.Gameplay;

/// <summary>
/// Lets the user direct a car of the traffic. The car drives to the end of each chosen path and waits there for the next choice.
/// </summary>
public sealed class PlayerTrafficControl(EntityWorld world)
{
    readonly TrafficCustomPathService service = world.System<TrafficCustomPathService>();
    int chosen;

    public Entity Car { get; private set; }

    /// <summary>The paths that can follow the last chosen one.</summary>
    public ReadOnlySpan<int> Choices => world.Single<RoadMap>().Graph.GetConnectedPaths(chosen);

    /// <summary>Creates a car on the road and takes control of it. Returns false if the model or the place doesn't exist.</summary>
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

    /// <summary>Takes control of a car, and lets the previous one drive freely. Returns false if the car can't be directed.</summary>
    public bool Take(Entity car)
    {
        if (!world.Exists(car) || !service.SetFollowPath(car, chosen = world.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex))
            return false;
        if (car != Car)
            service.RemoveFollowPath(Car);
        Car = car;
        return true;
    }

    /// <summary>Chooses the next path. Returns false if it doesn't follow the last one.</summary>
    public bool SetNextDestination(int path)
    {
        if (!Choices.Contains(path) || !service.SetFollowPath(Car, path))
            return false;
        chosen = path;
        return true;
    }
}
