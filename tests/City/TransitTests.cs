/*
 * Drives buses and trams through simulated cities and checks their stops, passengers, doors, lines
 * and blocked tracks, and the traffic around a fast player. Each test builds its own DrivenCity,
 * steps it frame by frame and reads the components through queries. Frames serve as the clock:
 * 1500 of them make a minute. Log and MetrovaEvent are static, so a test that listens to them sees
 * only what happens after it has subscribed.
 */
using System.Numerics;
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Crowd.Fear;
using CitySim.Roads.Records;
using CitySim.Traffic;
using CitySim.Traffic.Avoidance;
using CitySim.Traffic.Parking;
using CitySim.Transit;
using Core;
using Engine;
using Engine.Entities;
using Engine.Physics;

namespace CityTests;

public class TransitTests
{
    /// <summary>Runs an hour in a city full of cars and people.</summary>
    [Fact]
    public void Every_stop_is_served_and_no_passenger_is_lost()
    {
        using var city = new DrivenCity(1024, 80, usesWorkers: false, hasLines: true,
            change: static network => network.PedestrianNodes.RemoveAll(static node => node.Type == PedestrianNodeType.CarParking));
        var world = city.World;
        // Both queries are made before the first frame and still find vehicles and people that
        // appear later, so they can be reused for the whole hour.
        var vehicles = world.Query().All<TrafficPublicIdleComponent, TrafficFixedRouteComponent, SpeedComponent>();
        var people = world.Query().All<StateComponent>();
        var served = new HashSet<(Entity, int)>();
        var standing = new Dictionary<Entity, int>();
        var aboard = new Dictionary<Entity, int>();
        var (longest, where, most, least) = (0, "", 0, int.MaxValue);
        world.SetConfig(new TrafficParkingConfig { ParkedShare = 0 });
        city.AddPeople(150, talking: 0);
        city.Run(2);
        world.SetConfig(new TrafficParkingConfig { ParkedShare = 0, ParkingIdleType = ParkingIdleType.TempIdleAndStart });
        Assert.InRange(vehicles.Count, 5, 6);
        // From now on people come and go only through the doors of buses and trams.
        world.SetConfig(new PedestrianSpawnerConfig { MinPedestrianCount = 0, MaxDistance = 10_000 });
        var pavements = world.Single<PavementsReference>().Value;
        for (var node = 0; node < pavements.Graph.Count; node++)
            if (pavements.Graph[node].Type == PedestrianNodeType.House)
                pavements.Open(node, false);
        city.Run(3000);
        var all = 0;
        // A single count can be too low while somebody is in a door, so the highest of ten
        // successive frames is taken as the true number. The loop's own step runs the city between
        // the counts.
        for (var i = 0; i < 10; i++, city.Run())
            all = Math.Max(all, CountAll());
        // Deaths lower the expected number only from here on, since those before are already
        // missing from the count.
        MetrovaEvent.Subscribe(CityEvents.PedestrianDied, (_, _) => all--);
        for (var minute = 0; minute < 60; minute++)
        {
            for (var frame = 0; frame < 1500; frame++)
            {
                city.Run();
                Look();
            }
            // People who are just getting in or out, or lie in the street, may be missing from the count. Wait until it is right again.
            for (var i = 0; i < 200 && CountAll() != all; i++)
                city.Run();
            Assert.Equal((minute, all), (minute, CountAll()));
        }

        // Each stop of each line is taken out of the served set, and Remove fails for a stop that
        // no vehicle has reached. What is left over would be a served node that is no stop of a
        // line, so the set must end up empty.
        foreach (var rows in world.Query().All<TrafficPublicRouteSettings, Buffer<FixedRouteNodeElement>>())
            foreach (var i in rows)
                for (var node = 0; node < rows.Read<Buffer<FixedRouteNodeElement>>()[i].Count; node++)
                    if (rows.Read<Buffer<FixedRouteNodeElement>>()[i][node].HasStop)
                        Assert.True(served.Remove((rows.Entities[i], node)),
                            $"No vehicle stopped at node {node} of line {rows.Entities[i]}.");
        Assert.Empty(served);
        // The longest stand is kept in frames. At 0.04 s a frame, 2250 frames are the 90 s that
        // are already too long.
        Assert.True(longest * DrivenCity.Step < 90, $"{longest * DrivenCity.Step} s: {where}");
        // Without this the balance would also be right if nobody ever got in. The number in the
        // streets has to swing by more than 12.
        Assert.True(most - least > 12, $"There were always between {least} and {most} people in the streets.");

        // Adds the people on foot to those aboard the vehicles. Each call also widens the range
        // between most and least, which covers only the people on foot.
        int CountAll()
        {
            var count = people.Count;
            (most, least) = (Math.Max(most, count), Math.Min(least, count));
            foreach (var rows in vehicles)
                foreach (var i in rows)
                    count += world.Read<CarCapacityComponent>(rows.Entities[i]).Aboard;
            return count;
        }

        // Has to run after each frame, because the passengers of a removed vehicle are known only
        // from the number noted the frame before. Removing keys while going through them is
        // allowed for a .NET dictionary, adding new ones is not, so the notes are renewed in the
        // second loop.
        void Look()
        {
            // A vehicle that is stuck for good is removed with all its passengers.
            foreach (var vehicle in aboard.Keys)
                if (!world.Exists(vehicle) && aboard.Remove(vehicle, out var lost))
                    all -= lost;
            foreach (var rows in vehicles)
                foreach (var i in rows)
                {
                    var (vehicle, idle) = (rows.Entities[i], rows.Read<TrafficPublicIdleComponent>()[i]);
                    if (idle.ServedNode >= 0)
                        served.Add((rows.Read<TrafficFixedRouteComponent>()[i].RouteEntity, idle.ServedNode));
                    aboard[vehicle] = world.Read<CarCapacityComponent>(vehicle).Aboard;
                    // Counts frames in a row below 0.1, starting from 0 for a new vehicle. One
                    // faster frame resets it: after 40 slow frames and a fast one, the next slow
                    // frame counts as 1.
                    standing[vehicle] = rows.Read<SpeedComponent>()[i].Value < 0.1f ? standing.GetValueOrDefault(vehicle) + 1 : 0;
                    if (standing[vehicle] <= longest)
                        continue;
                    longest = standing[vehicle];
                    where = $"{vehicle} at {world.Read<LocalTransform>(vehicle).Position}, {idle.StationState}, "
                        + $"behind {world.Read<TrafficObstacleComponent>(vehicle).ObstacleEntity}, "
                        + $"with a pedestrian {world.Read<TrafficNpcObstacleComponent>(vehicle).Gap} m ahead";
                }
        }
    }

    [Fact]
    public void A_bus_does_not_wait_for_people_who_have_run_away()
    {
        using var city = new DrivenCity(1024, 0, hasLines: true);
        var world = city.World;
        city.AddPeople(2000, talking: 0);
        var vehicles = world.Query().All<TrafficPublicIdleComponent, TrafficFixedRouteComponent>();
        var people = world.Query().All<StateComponent, DestinationComponent>();
        var bus = Entity.None;
        // Looks for a bus or tram whose doors have been open for less than 15 s, that nobody is
        // leaving and that somebody is about to enter. If several match in one frame, the last one
        // is taken.
        for (var i = 0; i < 20_000 && bus.IsNone; i++)
        {
            city.Run();
            foreach (var rows in vehicles)
                foreach (var row in rows)
                    if (rows.Read<TrafficPublicIdleComponent>()[row]
                            is { StationState: StationState.Proccesing, CurrentPedestrianExitCount: 0 } stop
                        && Time.Now - stop.OpenSince < 15
                        && IsAwaitedBy(rows.Read<LocalTransform>()[row].Position))
                        bus = rows.Entities[row];
        }
        // This copy keeps the times from before the scare, as the check at the end needs the
        // planned closing time and not one that was changed later.
        var doors = world.Read<TrafficPublicIdleComponent>(bus);
        for (var i = 0; i < 1000 && world.Read<TrafficPublicIdleComponent>(bus).StationState != StationState.Default; i++)
        {
            // The fright is renewed at the vehicle in each frame, so that nobody comes back to the
            // door while the test waits.
            world.System<AreaTriggerSystem>().CreateScaryTrigger(world.Read<LocalTransform>(bus).Position, 40);
            city.Run();
        }
        // The doors may stay open for their planned time or 15 s, whichever is longer, plus one
        // second. If they were to close after 8 s, the limit is 16 s; if after 20 s, it is 21 s.
        Assert.InRange(Time.Now - doors.OpenSince, 0, Math.Max(doors.DeactivateTime - doors.OpenSince, 15) + 1);

        // Returns whether somebody is on the way to a door of the bus at this place.
        bool IsAwaitedBy(Vector3 place)
        {
            foreach (var rows in people)
                foreach (var i in rows)
                    if (rows.Read<StateComponent>()[i].ActionState == ActionState.Entering
                        && Vector3.Distance(rows.Read<DestinationComponent>()[i].Value, place) < 8)
                        return true;
            return false;
        }
    }

    [Fact]
    public void A_tram_line_that_is_too_short_is_left_out_and_reported_once()
    {
        using var city = new DrivenCity(1024, 0, hasLines: true, change: static network => network.Routes.Clear());
        var way = new Buffer<FixedRouteNodeElement>();
        // The line consists of a single path shorter than 20 m. First throws if the city has no
        // such path, so the test can't pass without one.
        way.Add(new FixedRouteNodeElement { PathKey = Enumerable.Range(0, city.Graph.Count)
            .First(path => city.Graph.GetPathData(path).PathLength < 20), StopProgress = -1 });
        var line = city.World.Create();
        city.World.Add(line, new TrafficPublicRouteSettings { Id = 4711, TrafficPublicType = RouteType.Tram, MaxVehicleCount = 3 });
        city.World.Add(line, way);
        var said = new List<string>();
        Log.Written += Note;
        // In 400 frames a line that is tried again and again would be reported more than once, and
        // Assert.Single would fail.
        city.Run(400);
        Log.Written -= Note;
        Assert.Contains("4711", Assert.Single(said));
        Assert.Equal(0, city.Cars.Count);

        void Note(Core.LogLevel level, string text, Exception? exception) => said.Add(text);
    }

    [Fact]
    public void A_tram_that_is_blocked_by_a_car_is_removed_when_out_of_view_and_the_car_is_towed()
    {
        using var city = new DrivenCity(1024, 0, hasLines: true, change: static network =>
        {
            for (var i = 0; i < network.Routes.Count; i++)
                network.Routes[i] = network.Routes[i] with { Vehicle = "Shuttle" };
        });
        PhysicsWorld.RunIn(GameLoop.Current);
        city.Run(2);
        var world = city.World;
        // The test has given all lines a vehicle that exists as a bus, but not as a tram. So only the buses have changed.
        var buses = world.Query().All<TrafficFixedRouteComponent, BoundsComponent>().None<TrainComponent>();
        Assert.True(buses.Count > 0);
        foreach (var rows in buses)
            foreach (var i in rows)
                Assert.Equal(3.5f, rows.Read<BoundsComponent>()[i].Extents.Z);
        var tram = world.Query().All<TrainComponent, TrafficFixedRouteComponent>().First;
        var place = world.Read<LocalTransform>(tram);
        var car = new SceneObject("car");
        // The offset is turned with the tram, so the car stands 25 m ahead of it whichever way it
        // faces, and 0.8 m higher.
        car.Transform.SetPose(place.Position + Vector3.Transform(new Vector3(0, 0.8f, 25), place.Rotation), place.Rotation);
        car.Add<BoxCollider>().Size = new Vector3(1.8f, 1.4f, 4.4f);
        var (marker, towed) = (car.Add<CarMarker>(), new HashSet<CarMarker>());
        MetrovaEvent.Subscribe(CityEvents.VehicleTowed, (vehicle, _) => towed.Add(vehicle));
        // Moves the point of view far away, because the tram may only disappear where nobody sees
        // it.
        world.CullPoint = new Vector3(7000, 0, 0);
        city.Run(500);
        // After 20 s the tram must know that it is held, and after another 64 s it must be gone.
        // Checking both shows that it was removed for being blocked.
        Assert.True(world.Read<TrafficStuckInfoComponent>(tram).HeldSince > 0);
        city.Run(1600);
        Assert.False(world.Exists(tram));
        Assert.Equal([marker], towed);
        // Subscriptions and the car don't belong to the city, so disposing of it would leave them
        // to the next test.
        MetrovaEvent.Clear();
        car.DestroyNow();
    }

    /// <summary>All roads are loaded from the start.</summary>
    [Fact]
    public void There_is_traffic_around_a_player_who_crosses_a_large_city_at_200()
    {
        // At 200 km/h the player moves about 2.2 m a frame and needs about 450 frames for a
        // kilometre. Four of them lead from x = -1900 to about 2100.
        const float speed = 200 / 3.6f, from = -1900, kilometre = 1000 / (speed * DrivenCity.Step);
        using var city = new DrivenCity(4096, 120, usesWorkers: false, reach: 300, hasLines: true);
        var driving = new List<int>();
        var memory = 0L;
        for (var i = 0; i < 4; i++)
        {
            var sum = 0;
            for (var frame = 0; frame < (int)kilometre; frame++)
            {
                city.World.CullPoint = new Vector3(from + (i * kilometre + frame) * speed * DrivenCity.Step, 0, 200);
                city.Run();
                sum += city.CountDriving();
            }
            driving.Add(sum / (int)kilometre);
            // Memory is first measured after one kilometre, so that what is built up at the start
            // doesn't count as growth. Later it may shrink by any amount but grow by no more than
            // 1 MB.
            if (i == 0)
                memory = GC.GetTotalMemory(true);
        }
        Assert.All(driving, count => Assert.InRange(count, 25, 130));
        Assert.InRange(GC.GetTotalMemory(true) - memory, long.MinValue, 1_000_000);
    }
}
