using CitySim.Traffic;
using Engine.Entities;

namespace Veyra.Play.Missions;

/// On a film: a taxi of the traffic comes and stops in the lane beside it. It waits there for a while; whoever is quick can take it.
public sealed class FilmTaxi : Behaviour
{
    /// Metres from which it comes, and per second.
    const float Behind = 26, Speed = 8;

    /// Seconds after the film.
    const double Patience = 25;

    /// Seen from the film's own place. The nearest lane counts.
    public Vector3 Stop;

    EntityWorld? world;
    Entity car;
    float stopsAt;

    /// Once the film is seen.
    public void Call()
    {
        world = DefaultWorldUtils.DefaultWorld;
        if (world == null || world.CountOf<RoadMap>() == 0)
            return;
        var roads = world.Single<RoadMap>();
        var goal = Transform.ToWorld(Stop);
        if (roads.Places.Count == 0)
            return;
        var near = roads.Places.MinBy(place => Vector3.DistanceSquared(place.Position, goal));
        stopsAt = near.Progress + Vector3.Dot(goal - near.Position, near.Direction);
        car = world.System<TrafficSpawnerSystem>().Put("Taxi", roads.PlaceAt(near.Path, Math.Max(stopsAt - Behind, 1)));
        if (!car.IsNone)
            world.Write<SpeedComponent>(car).Value = Speed;
    }

    protected override void Update()
    {
        if (car.IsNone || !world!.Exists(car) || world.Read<TrafficStateComponent>(car).IsIdle)
            return;
        var way = world.Config<TrafficCarSettingsConfig>().StoppingDistance(world.Read<SpeedComponent>(car).Value);
        if (world.Read<TrafficPathComponent>(car).Progress + way >= stopsAt)
            world.System<TrafficCustomPathService>().ChangeIdleState(car, true);
    }

    protected override void OnDestroy()
    {
        if (!car.IsNone)
            LetGo(world!, car).Forget();
    }

    static async Task LetGo(EntityWorld world, Entity car)
    {
        await Frame.Delay(Patience);
        if (world == DefaultWorldUtils.DefaultWorld && world.Exists(car))
            world.System<TrafficCustomPathService>().ChangeIdleState(car, false);
    }
}
