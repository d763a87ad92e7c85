using System.Numerics;
using CitySim.Core;
using CitySim.Roads;
using CitySim.Traffic;
using CitySim.Traffic.Avoidance;
using CitySim.Traffic.Wheels;
using Engine;
using Engine.Entities;
using Engine.Physics;

namespace CityTests;

public class WheelTests
{
    [Fact]
    public void Probe()
    {
        foreach (var type in new[] { EntityType.PureEntitySimplePhysics, EntityType.PureEntityCustomPhysics })
        {
            using var city = new DrivenCity(1024, 500, usesWorkers: false);
            PhysicsWorld.RunIn(GameLoop.Current);
            var ground = new SceneObject("ground").Add<BoxCollider>();
            (ground.Size, ground.Center) = (new(2000, 1, 2000), new(0, -0.5f, 0));
            var world = city.World;
            world.SetConfig(new TrafficCarSettingsConfig { EntityType = type });
            city.Run(100);
            var places = new List<Vector3>();
            foreach (var rows in city.Cars)
                foreach (var row in rows)
                    places.Add(rows.Read<LocalTransform>()[row].Position);
            var busiest = places.MaxBy(place => places.Count(other => Vector3.Distance(place, other) < 40));
            world.Write<LocalTransform>(world.EntityOf<CullPointTag>()).Position = busiest;
            var (near, rolling, lost, speed, longest) = (0, 0, 0, 0f, 0.0);
            var touching = new HashSet<(Entity, Entity)>();
            var roads = world.Single<RoadMap>();
            var aside = new List<float>();
            var follow = Entity.None;
            var log = new List<string>();
            for (var frame = 0; frame < 3000; frame++)
            {
                city.Run();
                if (frame % 10 == 0)
                    TrafficTests.FindTouching(city, touching);
                foreach (var rows in city.Cars)
                    foreach (var i in rows)
                    {
                        var place = rows.Read<LocalTransform>()[i];
                        if (Vector3.Distance(place.Position, busiest) > 27)
                            continue;
                        near++;
                        rolling += rows.IsOn<VehicleOutput>(i) ? 1 : 0;
                        lost += rows.IsOn<TrafficOutOfPathTag>(i) ? 1 : 0;
                        speed += rows.Read<SpeedComponent>()[i].Value;
                        if (city.World.TryRead<TrafficStuckInfoComponent>(rows.Entities[i], out var stuck) && stuck.StandsSince > 0)
                            longest = Math.Max(longest, Time.Now - stuck.StandsSince);
                        var path = rows.Read<TrafficPathComponent>()[i];
                        var on = roads.PlaceAt(path.CurrentGlobalPathIndex, path.Progress);
                        aside.Add(MathF.Abs(Vector3.Dot(place.Position - on.Position, new Vector3(on.Direction.Z, 0, -on.Direction.X))));
                        if (follow.IsNone && frame > 200 && rows.Read<SpeedComponent>()[i].Value > 8)
                            follow = rows.Entities[i];
                        if (follow == rows.Entities[i] && log.Count < 250 && rows.IsOn<VehicleOutput>(i))
                            log.Add($"{frame} v {rows.Read<VehicleOutput>()[i].Speed:0.00} limit {rows.Read<SpeedComponent>()[i].CurrentLimit:0.00} gas {rows.Read<VehicleInput>()[i].Throttle:0.00} brake {rows.Read<VehicleInput>()[i].Brake:0.00} steer {rows.Read<TrafficMovementComponent>()[i].SteeringAngle:0.000} aside {aside[^1]:0.00} y {place.Position.Y:0.000} wheels {rows.Read<VehicleOutput>()[i].Lifts}");
                    }
            }
            aside.Sort();
            Console.WriteLine($"{type}: near {near / 3000f:0.0} rolling {rolling / 3000f:0.0} lost {lost / 3000f:0.00} speed {speed / near:0.00} stands {longest:0} touching {touching.Count} aside {aside[aside.Count / 2]:0.00} {aside[aside.Count * 95 / 100]:0.00} {aside[^1]:0.00}");
            foreach (var line in log)
                Console.WriteLine(line);
            ground.Object.DestroyNow();
        }
    }
}
