using CitySim.Core;
using Engine.Drawing;

namespace CitySim.Traffic.Far;

/// The cars beyond those that are simulated: they only follow the lanes, so that the streets are in use to the far end of the city. Who sees
/// one never comes near it, for where simulated cars are drawn these aren't.
[UpdateIn<PresentationGroup>, After<TrafficDrawSystem>, Manual]
public sealed class FarTrafficSystem : GameSystem
{
    /// As many on each metre of road as near the player, at most.
    const int Most = 1000;

    /// Metres a second; the same for all, so that nobody runs into another.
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

    /// Once, evenly over all that leads somewhere.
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

    /// Its road may be gone by now, or lead out of the city: then it begins somewhere else.
    void GoOn(in RoadMap roads, ref FarCar car)
    {
        car.Progress -= LengthOf(roads, car.Path);
        var next = -1;
        var sum = 0f;
        foreach (var path in roads.Graph.GetConnectedPaths(car.Path))
            if (roads.Graph.GetPathData(path) is { Lane: < 0, Weight: > 0 } data && (data.TrafficGroup & Roads.TrafficGroupType.Default) != 0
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
