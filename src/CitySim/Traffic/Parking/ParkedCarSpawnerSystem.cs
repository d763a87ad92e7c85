using CitySim.Core;
using CitySim.Roads;

namespace CitySim.Traffic.Parking;

/// <summary>
/// Puts parked cars on some of the places near the player, the same for all players. A car appears once per stay, where the player doesn't
/// see it.
/// </summary>
[UpdateIn<SpawnerGroup>, After<TrafficSpawnerSystem>]
public sealed class ParkedCarSpawnerSystem : GameSystem
{
    /// <summary>Least distance in metres from a parked car to a vehicle of a player before or behind it.</summary>
    const float Apart = 0.3f;

    /// <summary>Half the width in metres that a parked car needs.</summary>
    const float HalfWidth = 1;

    SharedChance chance = null!;

    /// <summary>For each place, the number of the last stay for which a car has appeared.</summary>
    long[] known = [];

    double nextSpawnTime;
    Pace pace;

    protected override void OnCreate()
    {
        chance = new SharedChance(World, kind: 1);
        Require<RoadMap>();
        Require<CullPointTag>();
        Require<Config<TrafficParkingConfig>>();
        Require(Query().All<TrafficTemplate, TemplateTag>().WithTemplates());
    }

    protected override void OnUpdate()
    {
        var center = World.CullPoint;
        var isStart = pace.IsNewAt(center);
        if (!isStart && Time.Now < nextSpawnTime)
            return;
        nextSpawnTime = Time.Now + pace.Note(center, World.Config<TrafficCarSpawnerConfig>().SpawnDelay);
        var roads = World.Single<RoadMap>();
        var places = roads.Graph.Places;
        if (known.Length != places.Length)
            known = new long[places.Length];
        var cull = World.Config<CullConfig>();
        var config = World.Config<TrafficParkingConfig>();
        for (var place = 0; place < places.Length; place++)
        {
            var isNear = cull.StateAt(Vector3.DistanceSquared(places[place].Position, center)) != CullState.Culled;
            if (!isNear)
                known[place] = 0;
            else if (chance.Find(place, config.ParkedShare, config.IdleDuration) is { } stay && stay.Number != known[place]
                && roads.Parking.CarAt(place).IsNone && (isStart || !PoolEntitySystem.IsSeen(places[place].Position)))
            {
                known[place] = stay.Number;
                chance.Begin(place, stay);
                Park(roads, place, stay.Left);
                chance.End();
            }
        }
    }

    void Park(in RoadMap roads, int place, double seconds)
    {
        var way = roads.Graph.Places[place].WayIn;
        var template = World.System<TrafficSpawnerSystem>().ChooseTemplate();
        if ((World.Read<TrafficTypeComponent>(template).TrafficGroup & roads.Graph.GetPathData(way).TrafficGroup) == 0
            || World.Read<BoundsComponent>(template).Extents.Z * 2 > TrafficParkingSystem.LongestCar)
            return;
        var length = roads.Distances.Of(way)[^1];
        var end = roads.PlaceAt(way, length);
        // In the place of a player's vehicle, the two would push each other over.
        if (CarMarker.IsAnyOn(end.Position, end.Direction * (World.Read<BoundsComponent>(template).Extents.Z + Apart), HalfWidth))
            return;
        var paints = World.Read<TrafficTemplate>(template).Kind.Paints;
        var rotation = Quaternion.CreateFromYawPitchRoll(MathF.Atan2(end.Direction.X, end.Direction.Z), 0, 0);
        var car = World.Instantiate(template);
        World.Write<LocalTransform>(car) = new LocalTransform(end.Position, rotation);
        World.Write<PreviousTransform>(car) = new PreviousTransform(end.Position, rotation);
        World.Write<CarModelComponent>(car).Paint = paints[World.Random.Next(paints.Length)];
        World.Write<TrafficPathComponent>(car) = roads.PathAt(end);
        World.Write<TrafficParkingComponent>(car) = new TrafficParkingComponent(place)
        {
            State = ParkingState.Standing, Heard = ParkingState.Standing,
            Until = Time.Now + seconds,
        };
        World.Switch<TrafficParkingComponent>(car, true);
        World.Switch<TrafficNextTrafficNodeRequestTag>(car, false);
        World.Switch<HasDriverTag>(car, false);
        roads.Parking.Take(place, car);
        roads.Parking.Wait(place);
    }
}
