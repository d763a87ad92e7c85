/*
 * Tests a driver of the city on a small road network with lights of known timing. Pave bakes the
 * roads, and Take picks a lane that ends at a light, puts a car 40 m before its end and sends it
 * off just as red begins. Order tells the car how to drive: first without a target, later after
 * the player. The checks are made while it drives, with limits on the time, because the course of
 * a drive varies.
 */
using City.Traffic;
using CitySim.Core;
using CitySim.Roads;
using CitySim.Roads.Baking;
using CitySim.Traffic;
using PicturesTests.Walking;
using Veyra.Protocol;
using Veyra.World.Vehicles;
using Xunit;

namespace PicturesTests;

/// <summary>A driver of the city waits at a red light, goes on at green, and then drives to the player.</summary>
public class Chauffeured() : GroundPicture(900, 900, Asphalt)
{
    /// <summary>Seconds that the light stays red and green.</summary>
    const float Red = 9, Green = 7;

    /// <summary>No two drives are alike: waiting and stopping are asserted on the way, not by the picture.</summary>
    protected override int Tolerated => 1000;

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.1f, 0));
        Stage.IsUnseen = true;
        var roads = Pave();
        var graph = roads.Graph;
        // Picks, among the lanes that lead to a light, the one that ends nearest to the origin. It
        // must be longer than 45 m because the car starts 40 m before its end.
        var (path, crossing) = Enumerable.Range(0, graph.Count)
            .Where(path => graph.GetPathData(path) is { EntersCrossroad: false, Lane: < 0, Weight: > 0, PathLength: > 45 })
            .Select(path => (path, Next: Next(path))).Where(static one => one.Next >= 0)
            .MinBy(one => graph.GetRouteNodes(one.path)[^1].Position.Length());
        var line = graph.GetRouteNodes(path)[^1].Position;
        var ahead = Vector3.Normalize(line - graph.GetRouteNodes(path)[^2].Position);
        // The player stands 12 m to the side of the line, out of the way of the car.
        TestGround.Player.Motor.SetPosition(line + new Vector3(0, 0.1f, 0)
            + Vector3.Transform(ahead, Angles.ToRotation(new(0, 90, 0))) * 12);
        // Waits for a red that is already on to end, then for the next to begin. So the car has
        // nearly the full 9 s of red ahead of it.
        while (graph.LightOf(crossing) == LightState.Red)
            Pass(0.1);
        while (graph.LightOf(crossing) != LightState.Red)
            Pass(0.1);

        var driver = new SceneObject("driver").Add<Driver>();
        driver.SetNetId(500);
        // Turns the direction into a heading about the Y axis: (1, 0, 0) gives 90 degrees and (0,
        // 0, 1) gives 0.
        var car = new ParkedCar(1, line - ahead * 40 + new Vector3(0, 0.05f, 0), MathF.Atan2(ahead.X, ahead.Z) * Angles.ToDegrees);
        car.Tell(driver.NetId);
        Order();
        var waited = 0f;
        // The product is negative while the car is before the line. 600 steps of 0.1 s give it at
        // most a minute to cross.
        for (var left = 600; left > 0 && Vector3.Dot(car.Vehicle.Transform.Position - line, ahead) < 0; left--)
        {
            Pass(0.1);
            // Counts only time spent nearly still at red, so slow driving at green isn't taken for
            // waiting.
            waited += car.Vehicle.speed < 1 && graph.LightOf(crossing) == LightState.Red ? 0.1f : 0;
        }
        Assert.True(waited > 2 && graph.LightOf(crossing) == LightState.Green,
            $"The driver waited {waited} s and is at {car.Vehicle.Transform.Position}, "
            + $"{Vector3.Distance(car.Vehicle.Transform.Position, line)} m from the line. The light is {graph.LightOf(crossing)}.");

        // From here the car follows the player, and has 50 s to arrive.
        Order((uint)TestGround.Player.NetId);
        for (var left = 500; left > 0 && !car.Vehicle.GetComp<VehicleAIComp>()!.HasArrived; left--)
            Pass(0.1);
        Pass(2);
        Assert.InRange(Vector3.Distance(car.Vehicle.Transform.Position, TestGround.Player.Transform.Position), 1.5f, 9);
        // The player must still be in the ordinary state of moving about after the car has pulled
        // up.
        Assert.IsType<MoveState>(TestGround.Player.FsmComp.CurrentState);
        return Stage.Shoot();

        // Returns the first path after this one that has a light and meets the other conditions,
        // or -1, since 0 is a valid path.
        int Next(int path)
        {
            foreach (var next in graph.GetConnectedPaths(path))
                if (graph.GetPathData(next) is { Light: >= 0, Place: < 0, Lane: < 0, Weight: > 0 })
                    return next;
            return -1;
        }

        // Sends the order as an update of the vehicle's data. Without a quarry the path is empty;
        // otherwise it holds just the id of the one to follow.
        void Order(uint? quarry = null)
        {
            var path = new PathInfo();
            if (quarry is { } followed)
                path.Path.Add(followed);
            DataManager.UpdateFrameData(new FrameDataUpdate { Vehicles = { new VehicleDataUpdate
                {
                    EntityId = car.Entity, NetProxyInfo = new() { HostEntity = 1 },
                    PathInfo = new PathCompProto { PathInfo = path, MaxSpeed = 14 },
                } } }, false);
        }

        static void Pass(double seconds) => TestGround.Hold("", seconds);
    }

    /// <summary>Makes the lanes of a small town, where all lights change at the same time.</summary>
    static RoadMap Pave()
    {
        // Every group gets the same cycle of 9 s red and 7 s green, so a full turn takes 16 s.
        var network = TrafficPlan.Make(512);
        foreach (var crossroad in network.Crossroads)
            for (var i = 0; i < crossroad.LightGroups.Count; i++)
                crossroad.LightGroups[i] = crossroad.LightGroups[i] with
                    { Cycle = [new(LightState.Red, Red), new(LightState.Green, Green)] };
        var world = DefaultWorldUtils.CreateWorld();
        // Must run before the graph is read, as it puts the graph into the world. A fault in the
        // network ends the test at once.
        RoadBaker.Bake(network, world, static fault => throw new InvalidDataException(fault));
        var roads = new RoadMap(world.Single<PathGraphReference>().Graph);
        world.Add(world.Create(), roads);
        return roads;
    }

    /// <summary>
    /// Has nothing but its type: it lends the car a driver with a net id.
    /// </summary>
    sealed class Driver : Controller
    {
        public override EntityType EntityType => EntityType.Npc;
    }
}
