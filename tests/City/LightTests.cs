using System.Numerics;
using City.Traffic;
using CitySim.Core;
using CitySim.Props;
using CitySim.Roads;
using CitySim.Traffic;
using Engine;
using Engine.Entities;

namespace CityTests;

public class LightTests
{
    /// <summary>Cars wait until the whole tram has crossed the street. Before and after that they have no red light.</summary>
    [Fact]
    public void Traffic_lights_stop_cars_until_a_tram_has_passed()
    {
        using var city = new DrivenCity(1024, 0, hasLines: true, change: static network =>
        {
            var rails = network.Paths.Find(path => path.Id == network.Routes[1].Paths[5])!;
            var node = network.Nodes.Find(node => node.Id == rails.SourceNode)!;
            var lights = network.Crossroads.Find(crossroad => crossroad.Id == node.Crossroad)!.LightGroups;
            lights[node.LightGroup] = lights[node.LightGroup] with { TriggerDistance = 25 };
        });
        var (graph, cars) = (city.Graph, city.World.System<TrafficObstacleSystem>().Cars);
        var lit = Enumerable.Range(0, graph.Count).Where(path => graph.GetPathData(path).Light >= 0)
            .ToLookup(path => graph.GetLight(graph.GetPathData(path).Light));
        var own = lit.Single(static light => light.Key.TriggerDistance > 0);
        var others = lit.Where(light => light.Key.Crossroad == own.Key.Crossroad && light != own)
            .SelectMany(static light => light).ToArray();
        var (passing, changes, last) = (0, 0, LightState.Red);
        for (var frame = 0; frame < 4000; frame++)
        {
            city.Run();
            var state = graph.LightOf(own.First());
            Assert.All(others, path => Assert.Equal(state == LightState.Red ? LightState.Green : LightState.Red, graph.LightOf(path)));
            if (own.Any(path => cars.On(path).Length > 0))
            {
                passing++;
                Assert.Equal(LightState.Green, state);
            }
            (changes, last) = (changes + (state == last ? 0 : 1), state);
        }
        Assert.True(passing > 25 && changes >= 2, $"{passing} frames, {changes} changes");
    }

    /// <summary>
    /// The street is out of the player's view, where cars are removed after standing for 75 s unless a red light stops them.
    /// </summary>
    [Fact]
    public void Cars_that_wait_at_a_very_long_red_light_are_not_removed()
    {
        using var city = new DrivenCity(1024, 30, change: static network =>
        {
            foreach (var crossroad in network.Crossroads)
                for (var i = 0; i < crossroad.LightGroups.Count; i++)
                    crossroad.LightGroups[i] = crossroad.LightGroups[i] with
                        { Cycle = [new(LightState.Red, 150), new(LightState.Green, 60)] };
        });
        city.Run(700);
        var waiting = new List<Entity>();
        foreach (var rows in city.Cars)
            foreach (var i in rows)
                if (rows.Read<SpeedComponent>()[i].Value == 0
                    && rows.Read<TrafficPathComponent>()[i].NextGlobalPathIndex is var next and >= 0
                    && city.Graph.LightOf(next) == LightState.Red)
                    waiting.Add(rows.Entities[i]);
        Assert.InRange(waiting.Count, 3, 30);
        city.Run(2900);
        Assert.All(waiting, car => Assert.True(city.World.Exists(car)));
        city.Run(1200);
        Assert.Contains(waiting, car => city.World.TryRead<SpeedComponent>(car, out var speed) && speed.Value > 0);
    }

    [Fact]
    public void A_knocked_over_traffic_light_no_longer_controls_its_lanes()
    {
        using var city = new DrivenCity(1024, 0);
        var graph = city.Graph;
        var frames = city.World.Query().All<LightFrameData, LocalTransform>();
        var foot = city.World.Read<LocalTransform>(frames.First).Position;
        var light = city.World.Read<LightFrameData>(frames.First).Light;
        var (before, all) = (CountLit(), frames.Count);
        city.World.Add(city.World.Create(), new PropMap([new PropKind { HasSignals = true, Places = [foot.X, foot.Y, foot.Z, 0] }]));
        var marker = new SceneObject("car").Add<CarMarker>();
        for (var way = -9f; way < 0; way += 8 * DrivenCity.Step)
        {
            marker.Transform.Position = foot + new Vector3(0, 0, way);
            city.Run();
        }
        // Only the lamps on the fallen post are dark. The junction's other traffic lights still work.
        Assert.InRange(CountLit(), 1, before - 1);
        Assert.Equal(all - 1, city.World.Query().All<LightFrameData>().None<PropsDamagedTag>().Count);
        marker.Transform.Position = new Vector3(0, 0, -900);
        city.Run(260);
        Assert.Equal(before, CountLit());
        marker.Object.DestroyNow();

        int CountLit() => Enumerable.Range(0, graph.Count)
            .Count(path => graph.GetPathData(path).Light == light && graph.LightOf(path) != LightState.Uninitialized);
    }

    /// <summary>Somebody who looks down a street sees lights that turn green one after the other.</summary>
    [Fact]
    public void Lights_of_neighbouring_crossings_turn_green_at_different_times()
    {
        const int length = 600;
        var crossings = TrafficPlan.Make(1024).Crossroads.FindAll(static crossroad => crossroad.LightGroups.Count > 0)
            .ConvertAll(static crossroad => (crossroad.Position, Lights: new LightCycle([.. crossroad.LightGroups[0].Cycle])));
        Assert.True(crossings.Count > 10);
        foreach (var crossing in crossings)
        {
            var next = crossings.Where(other => other != crossing).MinBy(other => Vector3.Distance(other.Position, crossing.Position));
            var both = Enumerable.Range(1, length).Count(second => TurnsGreen(crossing.Lights, second) && TurnsGreen(next.Lights, second));
            Assert.True(both == 0, $"Those at {crossing.Position} and {next.Position} turn green together.");
        }

        static bool TurnsGreen(LightCycle lights, int second) =>
            lights.StateAt(second) == LightState.Green && lights.StateAt(second - 1) != LightState.Green;
    }
}
