using CitySim.Traffic;
using Engine.Entities;

namespace Veyra.Play.Missions;

/// <summary>
/// Component of a cut scene that lets a taxi arrive and stop beside it. The taxi waits for a while after the end, so that the player can
/// take it.
/// </summary>
public sealed class FilmTaxi : Behaviour
{
    /// <summary>Distance in metres before its stop at which the taxi appears.</summary>
    const float Behind = 26;

    /// <summary>Speed of the taxi in metres per second.</summary>
    const float Speed = 8;

    /// <summary>Seconds for which the taxi waits after the cut scene.</summary>
    const double Patience = 25;

    /// <summary>Place where the taxi stops, in local space. The nearest lane is used.</summary>
    public Vector3 Stop;

    EntityWorld? world;
    Entity car;
    float stopsAt;

    /// <summary>Creates the taxi. Call it when the cut scene is visible.</summary>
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
        // The player may be indoors by now, which hides the world.
        if (world.Exists(car))
            world.System<TrafficCustomPathService>().ChangeIdleState(car, false);
    }
}
