using System.Numerics;
using CitySim.Core;
using CitySim.Traffic;
using CitySim.Transit;
using Engine;
using Engine.Entities;

namespace CityTests;

public class TransitTests
{
    /// A city full of cars, for an hour.
    [Fact]
    public void Every_stop_is_served_and_nobody_stands_for_long()
    {
        const int frames = 90_000;
        using var city = new DrivenCity(1024, 250, usesWorkers: false, hasLines: true);
        var world = city.World;
        var vehicles = world.Query().All<TrafficPublicIdleComponent, TrafficFixedRouteComponent, SpeedComponent>();
        var served = new Dictionary<(Entity, int), int>();
        var standing = new Dictionary<Entity, int>();
        var longest = (Frames: 0, Where: "");
        city.Run(2);
        Assert.InRange(vehicles.Count, 5, 6);
        for (var frame = 0; frame < frames; frame++)
        {
            city.Run();
            foreach (var rows in vehicles)
                foreach (var i in rows)
                {
                    var vehicle = rows.Entities[i];
                    var route = rows.Read<TrafficFixedRouteComponent>()[i];
                    var idle = rows.Read<TrafficPublicIdleComponent>()[i];
                    if (idle.ServedNode >= 0)
                        served[(route.RouteEntity, idle.ServedNode)] = served.GetValueOrDefault((route.RouteEntity, idle.ServedNode)) + 1;
                    standing[vehicle] = rows.Read<SpeedComponent>()[i].Value < 0.1f ? standing.GetValueOrDefault(vehicle) + 1 : 0;
                    if (standing[vehicle] > longest.Frames)
                    {
                        var path = world.Read<TrafficPathComponent>(vehicle);
                        longest = (standing[vehicle], $"{world.Read<TrafficTemplate>(vehicle).Kind.Name} at {world.Read<LocalTransform>(vehicle).Position} in frame {frame}, {idle.StationState}, {path.Progress} of {city.Graph.GetPathData(path.CurrentGlobalPathIndex).PathLength} on {path.CurrentGlobalPathIndex} to {path.NextGlobalPathIndex}, obstacle {world.Read<TrafficObstacleComponent>(vehicle).Gap}, allowed {world.Read<TrafficCrossingComponent>(vehicle).Allowed}");
                    }
                }
        }
        var stops = 0;
        foreach (var rows in world.Query().All<TrafficPublicRouteSettings, Buffer<FixedRouteNodeElement>>())
            foreach (var i in rows)
                for (var node = 0; node < rows.Read<Buffer<FixedRouteNodeElement>>()[i].Count; node++)
                    if (rows.Read<Buffer<FixedRouteNodeElement>>()[i][node].HasStop)
                    {
                        stops++;
                        Assert.True(served.ContainsKey((rows.Entities[i], node)), $"nobody stopped at {node} of {rows.Entities[i]}");
                    }
        Assert.InRange(stops, 12, 20);
        Assert.True(longest.Frames * DrivenCity.Step < 90, $"{longest.Frames * DrivenCity.Step} s: {longest.Where}");
    }
}
