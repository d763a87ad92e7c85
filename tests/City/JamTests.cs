using System.Numerics;
using CitySim.Core;
using CitySim.Roads;
using CitySim.Traffic;
using CitySim.Traffic.Parking;
using Engine;
using Engine.Drawing;
using Engine.Entities;
using Engine.Physics;

namespace CityTests;

/// <summary>The player's car blocks a street while he looks on, so no car may be removed. The jam must dissolve all the same.</summary>
public class JamTests
{
    const int Minute = 1500;

    /// <summary>Metres by which a car must move away from where it stood.</summary>
    const float Spot = 8;

    /// <summary>Longest time in seconds that a car may stay near a place, unless a light or its parking place keeps it there.</summary>
    const float Longest = 90;

    /// <paramref name="turn"/> is the angle in degrees between the player's car and the lane. If <paramref name="pushes"/> is set, the
    /// player tries to drive on.
    [Theory]
    [InlineData(90, false)]
    [InlineData(90, true)]
    [InlineData(180, false)]
    [InlineData(180, true)]
    public void A_jam_behind_the_players_car_dissolves(float turn, bool pushes)
    {
        using var city = new DrivenCity(1024, 160, reach: 250);
        city.World.Random = new Random(2);
        city.PaveAll();
        var loop = GameLoop.Current;
        var packet = new FramePacket();
        loop.Render += () => Graphics.Collect(packet);
        var roads = city.World.Single<RoadMap>();
        var place = roads.Places.First(place => roads.Distances.Of(place.Path)[^1] is > 75 and < 90 && place.Progress > 40
            && place.Position.Length() < 200 && city.Graph.GetParallelPaths(place.Path).IsEmpty);
        // The player's camera, around which cars are solid, and a second one that has all cars in view.
        AddCamera("MainCamera", 12);
        AddCamera("", 250);
        city.World.CullPoint = place.Position;
        city.Run(Minute / 2);

        var car = Drive(place, turn);
        var returnsAt = 0.0;
        var anchors = new Dictionary<Entity, (Vector3 Place, double Since)>();
        var (longest, who, where) = (0.0, Entity.None, Vector3.Zero);
        for (var frame = 0; frame < 15 * Minute; frame++)
        {
            // Moves the car as tyres would: it only rolls forwards, and its brakes hold it when the player doesn't push.
            var speed = pushes ? MathF.Min(Vector3.Dot(car.Velocity, car.Forward) + 4 * DrivenCity.Step, 2.5f) : 0;
            (car.Velocity, car.AngularVelocity) = (car.Forward * speed, car.AngularVelocity * 0.5f);
            // A player's car that has got 30 m away disappears for 20 s, and then blocks the same place again.
            if (car.Object.IsActive && Vector3.Distance(car.Position, place.Position) > 30)
            {
                car.Object.IsActive = false;
                returnsAt = Time.Now + 20;
            }
            if (!car.Object.IsActive && Time.Now > returnsAt && !IsAnybodyAt(city, place.Position))
            {
                Put(car, place, turn);
                car.Object.IsActive = true;
            }
            city.Run();
            if (frame % 5 != 0)
                continue;
            foreach (var rows in city.Cars)
                foreach (var i in rows)
                {
                    var (entity, at) = (rows.Entities[i], rows.Read<LocalTransform>()[i].Position);
                    var (anchor, since) = anchors.GetValueOrDefault(entity, (at, Time.Now));
                    if (Vector3.Distance(anchor, at) > Spot || rows.IsOn<TrafficParkingComponent>(i) || !rows.IsOn<HasDriverTag>(i))
                        (anchor, since) = (at, Time.Now);
                    else if (IsKeptByLight(city, entity))
                        since += 5 * DrivenCity.Step;
                    anchors[entity] = (anchor, since);
                    if (Time.Now - since > longest)
                        (longest, who, where) = (Time.Now - since, entity, at);
                }
        }
        car.Object.DestroyNow();
        Assert.True(longest < Longest, $"{who} stayed for {longest:0} s at {where}, with the player at {car.Position}.");

        void AddCamera(string tag, float height)
        {
            var camera = new SceneObject("camera") { Tag = tag }.Add<Camera>();
            camera.Transform.Position = place.Position + new Vector3(0.1f, height, 0);
            camera.Transform.LookAt(place.Position);
        }
    }

    static RigidBody Drive(SpawnPlace place, float turn)
    {
        var car = new SceneObject("player", active: false);
        var body = car.Add<RigidBody>();
        (body.Mass, body.UsesGravity) = (1300, false);
        body.CenterOfMass = new Vector3(0, 0.3f, 0);
        (car.Add<BoxCollider>().Center, car.Get<BoxCollider>()!.Size) = (new Vector3(0, 0.8f, 0), new Vector3(1.8f, 1.2f, 4.4f));
        car.Add<CarMarker>();
        Put(body, place, turn);
        car.IsActive = true;
        return body;
    }

    static void Put(RigidBody car, SpawnPlace place, float turn)
    {
        car.Transform.SetPose(place.Position + new Vector3(0, 0.1f, 0), Quaternion.CreateFromYawPitchRoll(
            MathF.Atan2(place.Direction.X, place.Direction.Z) + turn * Angles.ToRadians, 0, 0));
        (car.Velocity, car.AngularVelocity) = (default, default);
    }

    static bool IsAnybodyAt(DrivenCity city, Vector3 place)
    {
        foreach (var rows in city.Cars)
            foreach (var i in rows)
                if (Vector3.Distance(rows.Read<LocalTransform>()[i].Position, place) < 7)
                    return true;
        return false;
    }

    /// <summary>Returns whether the car waits at a red light, or behind a car that does.</summary>
    static bool IsKeptByLight(DrivenCity city, Entity car)
    {
        for (var i = 0; i < 30 && city.World.Exists(car); i++)
        {
            var path = city.World.Read<TrafficPathComponent>(car);
            if (path.NextGlobalPathIndex >= 0 && city.Graph.LightOf(path.NextGlobalPathIndex) is LightState.Red or LightState.Yellow)
                return true;
            var obstacle = city.World.Read<TrafficObstacleComponent>(car);
            if (obstacle.ObstacleEntity.IsNone || obstacle.Gap > Spot)
                return false;
            car = obstacle.ObstacleEntity;
        }
        return false;
    }
}
