using System.Numerics;
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Roads.Streaming;
using CitySim.Traffic;
using CitySim.Traffic.Parking;
using CitySim.Transit;
using Engine.Entities;

namespace CityTests;

/// <summary>Roads and pavements are loaded and unloaded around the player.</summary>
public class StreamingTests
{
    /// <summary>Metres around the player within which people live.</summary>
    const float People = 120;

    /// <summary>Metres around the player within which cars live.</summary>
    const float Cars = 160;

    /// <summary>
    /// Drives through the city at 90 km/h, with and without streaming. The numbers of cars and people are alike, none stands where its way
    /// is missing, and nobody disappears beside the player.
    /// </summary>
    [Fact]
    public void Streaming_of_roads_does_not_change_the_traffic()
    {
        var whole = Cross(streams: false);
        var streamed = Cross(streams: true);
        Assert.InRange(streamed.Driving, whole.Driving * 0.93, whole.Driving * 1.07);
        Assert.InRange(streamed.Walking, whole.Walking * 0.93, whole.Walking * 1.07);
        Assert.Equal((0, 0), (streamed.Lost, streamed.Vanished));
    }

    /// <summary>Buses and trams are visible from farther away than roads are loaded.</summary>
    [Fact]
    public void Buses_and_trams_wait_where_their_road_is_not_loaded()
    {
        using var city = new DrivenCity(1024, 0, usesWorkers: false, streams: true, hasLines: true);
        var world = city.World;
        var vehicles = world.Query().All<TrafficFixedRouteComponent, SpeedComponent>();
        world.SetConfig(new RoadStreamingConfig { DistanceForStreamingIn = 260, DistanceForStreamingOut = 270 });
        var most = 0;
        for (var frame = 0; frame < 6000; frame++)
        {
            var (sin, cos) = MathF.SinCos(frame * 0.003f);
            world.CullPoint = new Vector3(sin, 0, cos) * 330;
            city.Run();
            most = Math.Max(most, vehicles.Count);
        }
        Assert.InRange(most, 4, 6);
    }

    static (double Driving, double Walking, int Lost, int Vanished) Cross(bool streams)
    {
        using var city = new DrivenCity(1024, 80, reach: Cars, usesWorkers: false, streams: streams);
        var world = city.World;
        world.Random = new Random(3);
        world.SetConfig(new RoadStreamingConfig { DistanceForStreamingIn = 260, DistanceForStreamingOut = 300 });
        city.AddPeople(150, reach: People);
        var pavements = world.Single<PavementsReference>().Value.Graph;
        var people = world.Query().All<StateComponent, DestinationComponent, LocalTransform>();
        var (driving, walking, lost, vanished, roads, places) = (0.0, 0.0, 0, 0, 0, 0);
        var (near, before) = (new HashSet<Entity>(), new HashSet<Entity>());
        var standing = new Dictionary<Entity, int>();
        for (var frame = 0; frame < 2500; frame++)
        {
            var (sin, cos) = MathF.SinCos(frame * 0.003f);
            var player = new Vector3(sin, 0, cos) * MathF.Min(frame, 330);
            world.CullPoint = player;
            city.Run();
            driving += city.CountDriving();
            if (streams && frame >= 300 && frame % 100 == 0)
            {
                roads = Math.Max(roads, Enumerable.Range(0, city.Graph.Count).Count(city.Graph.IsLoaded));
                places = Math.Max(places, pavements.All.Length);
            }
            foreach (var rows in city.Cars)
                foreach (var i in rows)
                {
                    var stands = rows.Read<TrafficPathComponent>()[i].NextGlobalPathIndex < 0 && !rows.IsOn<TrafficParkingComponent>(i)
                        && rows.Read<SpeedComponent>()[i].Value == 0;
                    standing[rows.Entities[i]] = stands ? standing.GetValueOrDefault(rows.Entities[i]) + 1 : 0;
                    // New cars stand for two frames before they start, so these don't count.
                    lost += standing[rows.Entities[i]] > 2 ? 1 : 0;
                    if (Vector3.Distance(rows.Read<LocalTransform>()[i].Position, player) < Cars * 0.9f)
                        near.Add(rows.Entities[i]);
                }
            foreach (var rows in people)
                foreach (var i in rows)
                {
                    var (state, way) = (rows.Read<StateComponent>()[i], rows.Read<DestinationComponent>()[i]);
                    walking += state.IsWalking ? 1 : 0;
                    lost += pavements.IsLoaded(way.DestinationNode) && pavements.GetConnected(way.DestinationNode).Length > 0 ? 0 : 1;
                    // People who go through a door or get into a car may disappear, so they don't count.
                    if (state.ActionState is not (ActionState.Entering or ActionState.Driving)
                        && Vector3.Distance(rows.Read<LocalTransform>()[i].Position, player) < People * 0.9f)
                        near.Add(rows.Entities[i]);
                }
            foreach (var somebody in before)
                vanished += world.Exists(somebody) ? 0 : 1;
            (near, before) = (before, near);
            near.Clear();
        }
        Assert.InRange(roads, 0, city.Graph.Count / 2);
        Assert.InRange(places, 0, pavements.Count / 2);
        return (driving, walking, lost, vanished);
    }
}
