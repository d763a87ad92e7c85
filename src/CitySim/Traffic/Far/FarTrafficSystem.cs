using CitySim.Core;
using Engine.Drawing;

namespace CitySim.Traffic.Far;

/// <summary>
/// Moves distant cars along the lanes, so that the streets look busy to the far end of the city. They are never drawn where simulated cars
/// are.
/// </summary>
[UpdateIn<PresentationGroup>, After<TrafficDrawSystem>, Manual]
public sealed class FarTrafficSystem : GameSystem
{
    /// <summary>Greatest number of distant cars, as dense as the traffic near the player.</summary>
    const int Most = 1000;

    /// <summary>Speed in metres per second, the same for all cars, so that they never collide.</summary>
    const float Speed = 10;

    readonly Random random = new(7);
    FarCar[] cars = [];

    public FarTraffic? Drawn { get; set; }

    protected override void OnCreate() => Require<RoadMap>();

    protected override void OnUpdate()
    {
        if (Drawn == null || World.Single<RoadMap>() is not { Places.Count: > 0 } roads)
            return;
        if (cars.Length == 0)
            LayOut(roads);
        Drawn.Clear();
        var way = Speed * Time.Delta;
        for (var i = 0; i < cars.Length; i++)
        {
            if (!Bustle.Includes(i, Bustle.Cars))
                continue;
            ref var car = ref cars[i];
            car.Progress += way;
            if (car.Progress >= LengthOf(roads, car.Path))
                GoOn(roads, ref car);
            else
                Drawn.Add(car, roads.PlaceAt(car.Path, car.Progress));
        }
    }

    protected override void OnStopRunning() => Drawn?.Clear();

    protected override void OnDestroy() => Drawn?.Root.Alive()?.DestroyNow();

    /// <summary>Distributes the cars evenly over the roads. Called once.</summary>
    void LayOut(in RoadMap roads)
    {
        var step = MathF.Max(roads.Places.Count / (float)Most, 3);
        cars = new FarCar[(int)(roads.Places.Count / step)];
        for (var i = 0; i < cars.Length; i++)
        {
            var place = roads.Places[(int)((i + 0.8f * random.NextSingle()) * step)];
            cars[i] = Drawn!.Make(random) with { Path = place.Path, Progress = place.Progress };
        }
    }

    /// <summary>Moves a car on to a next path. If its road was unloaded or leads out of the city, it continues at a random place.</summary>
    void GoOn(in RoadMap roads, ref FarCar car)
    {
        car.Progress -= LengthOf(roads, car.Path);
        var next = -1;
        var sum = 0f;
        foreach (var path in roads.Graph.GetConnectedPaths(car.Path))
            if (roads.Graph.GetPathData(path) is { Lane: < 0, Weight: > 0 } data
                && (data.TrafficGroup & Roads.TrafficGroupType.Default) != 0
                && random.NextSingle() * (sum += data.Weight) < data.Weight)
                next = path;
        if (next >= 0)
        {
            car.Path = next;
            return;
        }
        var place = roads.Places[random.Next(roads.Places.Count)];
        (car.Path, car.Progress) = (place.Path, place.Progress);
    }

    static float LengthOf(in RoadMap roads, int path) => roads.Distances.Of(path) is { Length: > 1 } distances ? distances[^1] : 0;
}
