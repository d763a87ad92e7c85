/*
 * Runs a city in which a factory given to TrafficBodySystem makes a scene object with four lamps
 * for each body. The factory records each shape, and after every frame the test walks that list
 * from shape to owning entity to compare both. Sums and extremes are gathered over the whole run
 * and asserted only at the end.
 */
using System.Numerics;
using CitySim.Core;
using CitySim.Roads.Records;
using CitySim.Traffic;
using CitySim.Traffic.Wheels;
using CitySim.Transit;
using Engine;
using Engine.Entities;
using Engine.Physics;

namespace CityTests;

/// <summary>A world whose whole traffic consists of scene objects.</summary>
public class HybridTests
{
    /// <summary>
    /// The order must match the four light fields assigned in MakeShape, as Lamp picks the name by
    /// index and the last assertion compares these names.
    /// </summary>
    static readonly string[] lamps = ["left", "right", "braking", "reverse"];

    /// <summary>Runs two minutes with ten cars, buses and trams. Those within 350 m of the player are in view.</summary>
    [Fact]
    public void Cars_as_scene_objects_keep_their_lanes_and_use_their_lights()
    {
        using var city = new DrivenCity(1024, 10, reach: 700, hasLines: true);
        city.PaveAll();
        var world = city.World;
        world.SetConfig(new TrafficCarSettingsConfig { EntityType = CitySim.Traffic.Wheels.EntityType.HybridEntityMonoPhysics });
        var shapes = new List<(CarKind Kind, SceneObject Object)>();
        world.System<TrafficBodySystem>().MakeShape = kind =>
        {
            var shape = new SceneObject(kind.Name);
            var lights = shape.Add<CarLightEntityAdapter>();
            (lights.LeftBlinkers, lights.RightBlinkers, lights.BrakingLights, lights.ReverseLights) = (Lamp(0), Lamp(1), Lamp(2), Lamp(3));
            shapes.Add((kind, shape));
            return shape;

            // The lamp becomes a child of the shape, which is where the frame loop looks for
            // active ones.
            SceneObject[] Lamp(int i) => [new SceneObject(lamps[i], shape.Transform)];
        };
        city.Run(50);
        var (lit, rolling, seen, lost, apart, aside) = (new HashSet<string>(), 0, 0, 0, 0f, new List<float>());
        for (var frame = 0; frame < 3000; frame++)
        {
            city.Run();
            var owners = new HashSet<Entity>();
            foreach (var (kind, shape) in shapes)
            {
                // The list keeps the shapes of cars that are gone, so the owner must be checked
                // before its components are read.
                var car = shape.GetInParents<CityBody>()!.Owner;
                if (!world.Exists(car))
                    continue;
                owners.Add(car);
                var place = world.Read<LocalTransform>(car);
                apart = MathF.Max(apart, Vector3.Distance(place.Position, shape.Transform.Position));
                foreach (var lamp in shape.Transform.Children)
                    if (lamp.Object.IsActive)
                        lit.Add(lamp.Object.Name);
                if (kind.Bogie > 0 || !world.IsOn<InViewOfCameraTag>(car))
                    continue;
                seen++;
                rolling += world.IsOn<VehicleOutput>(car) ? 1 : 0;
                var on = world.Read<TrafficPathComponent>(car);
                var lane = world.Single<RoadMap>().PlaceAt(on.CurrentGlobalPathIndex, on.Progress);
                // The vector (Z, 0, -X) is the lane's direction turned to its right, so the
                // product is the sideways offset alone; lagging along the lane doesn't count.
                aside.Add(MathF.Abs(Vector3.Dot(place.Position - lane.Position, new Vector3(lane.Direction.Z, 0, -lane.Direction.X))));
            }
            lost += city.Cars.Count - owners.Count;
        }
        aside.Sort();
        // Three buses, and three trams with two halves each.
        Assert.InRange(shapes.Count, 19, 25);
        // No car lacked a shape, and each car counted in view had VehicleOutput switched on in
        // that frame.
        Assert.Equal((0, seen), (lost, rolling));
        Assert.InRange(apart, 0, 0.8f);
        // Of 200 sorted samples this takes number 190, so the widest twentieth, such as cars
        // changing lanes, may exceed the limit.
        Assert.InRange(aside[aside.Count * 95 / 100], 0, 0.7f);
        // Reverse is missing on purpose: the test fails if such a lamp is ever lit.
        Assert.Equal(["braking", "left", "right"], lit.Order());
    }
}
