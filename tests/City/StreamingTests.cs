using System.Numerics;
using CitySim.Core;
using CitySim.Traffic;
using CitySim.Traffic.Parking;
using Engine.Entities;

namespace CityTests;

/// Roads that come and go with the player.
public class StreamingTests
{
    /// A kilometre and a half at 90 km/h, with and without.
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
        using var city = new DrivenCity(2048, 250, reach: 300, usesWorkers: false, streams: streams);
        var world = city.World;
        var (driving, lost) = (0.0, 0);
        for (var frame = 0; frame < 1500; frame++)
        {
            world.Write<LocalTransform>(world.EntityOf<CullPointTag>()).Position = new Vector3(frame - 750, 0, (frame - 750) * 0.2f);
            city.Run();
            driving += city.CountDriving();
            foreach (var rows in city.Cars)
                foreach (var i in rows)
                    lost += rows.Read<TrafficPathComponent>()[i].NextGlobalPathIndex < 0 && !rows.IsOn<TrafficParkingComponent>(i)
                        && rows.Read<SpeedComponent>()[i].Value == 0 ? 1 : 0;
        }
        return (driving, lost);
    }
}
