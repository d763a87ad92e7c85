using System.Numerics;
using CitySim.Core;
using CitySim.Roads.Streaming;
using CitySim.Traffic;
using CitySim.Traffic.Parking;
using Engine.Entities;

namespace CityTests;

/// Roads that come and go with the player.
public class StreamingTests
{
    /// At 90 km/h through the city, with and without: as many cars drive around him, and none stands where a road is missing.
    [Fact]
    public void Nobody_notices_that_roads_come_and_go()
    {
        var (whole, _) = Cross(streams: false);
        var (streamed, lost) = Cross(streams: true);
        Assert.InRange(streamed, whole * 0.93, whole * 1.07);
        Assert.Equal(0, lost);
    }

    static (double Driving, int Lost) Cross(bool streams)
    {
        using var city = new DrivenCity(1024, 80, reach: 160, usesWorkers: false, streams: streams);
        var world = city.World;
        world.SetConfig(new RoadStreamingConfig { DistanceForStreamingIn = 260, DistanceForStreamingOut = 300 });
        var (driving, lost, there) = (0.0, 0, 0);
        for (var frame = 0; frame < 2500; frame++)
        {
            var (sin, cos) = MathF.SinCos(frame * 0.003f);
            world.Write<LocalTransform>(world.EntityOf<CullPointTag>()).Position = new Vector3(sin, 0, cos) * MathF.Min(frame, 330);
            city.Run();
            driving += city.CountDriving();
            if (streams && frame >= 300 && frame % 100 == 0)
                there = Math.Max(there, Enumerable.Range(0, city.Graph.Count).Count(city.Graph.IsLoaded));
            foreach (var rows in city.Cars)
                foreach (var i in rows)
                    lost += rows.Read<TrafficPathComponent>()[i].NextGlobalPathIndex < 0 && !rows.IsOn<TrafficParkingComponent>(i)
                        && rows.Read<SpeedComponent>()[i].Value == 0 ? 1 : 0;
        }
        Assert.InRange(there, 0, city.Graph.Count / 2);
        return (driving, lost);
    }
}
