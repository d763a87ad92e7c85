/*
 * Measures three kinds of traffic, of which Run picks one by name. Craft and Themselves first
 * measure the scene without vehicles, then add them through Bring, let them run for 300 steps and
 * measure again, so their results are differences. Far instead times only the presentation group
 * of a simulated city. All three call Open first, which enters the scene as the player whom Bring
 * names as host of each vehicle.
 */
using System.Diagnostics;
using System.Numerics;
using City.Traffic;
using CitySim.Core;
using CitySim.Roads;
using CitySim.Roads.Baking;
using CitySim.Traffic;
using CitySim.Traffic.Far;
using Engine.Physics;
using Veyra.Base.Input;
using Veyra.Protocol;

/// <summary>
/// Times moving vehicles: two-wheelers, boats and aircraft, cars that drive themselves, and the lights up to the end of the city.
/// </summary>
static class DrivenFrames
{
    const ulong Player = 1;
    /// <summary>
    /// Bring takes two numbers each time, first for the driver and then for the vehicle: 1001 and
    /// 1002 in the first call.
    /// </summary>
    static ulong lastEntity = 1000;

    internal static void Run(string wanted)
    {
        if (wanted is "" or "craft")
            Craft();
        else if (wanted == "themselves")
            Themselves();
        else if (wanted == "far")
            Far();
    }

    /// <summary>Times vehicles that this client simulates for all of their drivers.</summary>
    static void Craft()
    {
        Open();
        var water = new Engine.SceneObject("water") { Layer = Layers.Find("Water") };
        // The water is 110 m wide around x = 160 and reaches from y = -2 to 2. The boats, placed
        // at x = 120 or 160 and y = 2.1, therefore start inside its outline and just above its
        // surface.
        water.Transform.Position = new Vector3(160, 0, 0);
        (water.Add<BoxCollider>().Size, water.Get<BoxCollider>()!.IsTrigger) = (new Vector3(110, 4, 400), true);
        var alone = OpenGround.Measure(600);
        var all = new List<Vehicle>();
        // Vehicles exist up to 200 m from the player.
        for (var i = 0; i < 20; i++)
            all.Add(Bring(8 + i % 2, new Vector3(i % 5 * 40 - 80, 0.1f, i / 5 * 40 - 80)));
        for (var i = 0; i < 10; i++)
            all.Add(Bring(11, new Vector3(i % 2 * 40 + 120, 2.1f, i / 2 * 30 - 60)));
        for (var i = 0; i < 5; i++)
            all.Add(Bring(12 + i % 2, new Vector3(i * 30 - 60, 0.1f, 150)));
        // Starting at the largest value keeps the first call of Steer from counting, as there is
        // no earlier frame to compare with.
        var (left, crashes) = (long.MaxValue, 0);
        OpenGround.Measure(300, eachFrame: Steer);
        // Forgets what was counted during the warm-up, so the printed number refers to the 1,200
        // measured frames only.
        crashes = 0;
        var driven = OpenGround.Measure(1200, eachFrame: Steer);
        var moving = all.Count(static vehicle => vehicle.speed > 3);
        Console.WriteLine($"20 motorbikes, 10 boats and 5 aircraft (< 1 ms): {driven.Time - alone.Time:0.00} ms a step, "
            + $"{driven.Bytes - alone.Bytes} bytes, all in {crashes} of 1,200 frames, where some meet; {moving} of 35 move");

        // Only sparks and dents may allocate memory.
        void Steer()
        {
            // Compares with the value stored at the end of the previous call, so this counts
            // frames in which something allocated between two calls. Checking first and storing
            // last leaves out whatever Steer allocates itself.
            if (GC.GetAllocatedBytesForCurrentThread() > left)
                crashes++;
            foreach (var vehicle in all)
            {
                vehicle.VehicleEngineComp.ExternalController = true;
                vehicle.VehicleInputsComp.LocalAIVehicleRealInput = new VehicleInputs
                    { throttleInput = 0.7f, steerInput = 0.5f, rollInput = vehicle.Kind.Flies ? 0.1f : 0 };
            }
            left = GC.GetAllocatedBytesForCurrentThread();
        }
    }

    static void Themselves()
    {
        Open();
        var world = DefaultWorldUtils.CreateWorld();
        // A fault in the road plan ends the run with an exception, so no figures are printed for
        // broken roads.
        RoadBaker.Bake(TrafficPlan.Make(512), world, static fault => throw new InvalidDataException(fault));
        var roads = new RoadMap(world.Single<PathGraphReference>().Graph);
        world.Add(world.Create(), roads);
        // Tries the cells of a grid of 160 by 160, 3 m apart: number 161 lies at x = -237, z =
        // -237. Cells within 5 m of a lane stay empty, hence the squared limit of 25. If the grid
        // is used up before 10,000 boxes stand, the rest go 20 m higher, where lanes need no
        // check.
        for (var (count, i) = (0, 0); count < 10_000; i++)
        {
            var place = new Vector3(i % 160 * 3 - 240, 0.5f, i / 160 % 160 * 3 - 240);
            if (i < 160 * 160 && roads.Places.Exists(lane => Vector3.DistanceSquared(lane.Position, place) < 25))
                continue;
            var box = new Engine.SceneObject("box");
            box.Transform.Position = i < 160 * 160 ? place : place + Vector3.UnitY * 20;
            box.Add<BoxCollider>().Size = new Vector3(1, 1, 1);
            count++;
        }
        // Measured after the boxes are placed, so their own cost is not charged to the cars.
        var alone = OpenGround.Measure(600);
        var all = new List<Vehicle>();
        var lanes = roads.Places.Where(static lane => lane.Position.Length() < 150).ToArray();
        for (var i = 0; i < 20; i++)
        {
            // Spreads the cars evenly over the lanes found: with 200 lanes, they take numbers 0,
            // 10, 20 and so on.
            var lane = lanes[i * lanes.Length / 20];
            // The heading is measured from the z axis towards x, so a lane along +z gives 0
            // degrees and one along +x gives 90. The car thus starts facing along its lane.
            all.Add(Bring(i % 4 + 1, lane.Position + Vector3.UnitY * 0.1f,
                MathF.Atan2(lane.Direction.X, lane.Direction.Z) * Core.Angles.ToDegrees));
        }
        OpenGround.Measure(300);
        // Taken after the warm-up. A car has got on if it ends more than 20 m from here in a
        // straight line, whatever way it drove.
        var places = all.Select(static car => car.Transform.Position).ToArray();
        var driven = OpenGround.Measure(1200);
        var moved = all.Where((car, i) => Vector3.Distance(car.Transform.Position, places[i]) > 20).Count();
        Console.WriteLine($"20 cars that drive themselves among 10,000 boxes (< 1.5 ms): {driven.Time - alone.Time:0.00} ms a step, "
            + $"{driven.Bytes - alone.Bytes} bytes; {moved} have got on");
    }

    static void Far()
    {
        Open();
        var catalogue = LoaderManager.LoadAssetAsync<CarCatalogue>("City/Cars.asset");
        OpenGround.WaitFor(catalogue);
        using var city = new CityTests.DrivenCity(2048, 0);
        var system = city.World.AddSystem<FarTrafficSystem, PresentationGroup>();
        system.Drawn = new FarTraffic(catalogue.Result!);
        // Lets the simulated traffic run before timing starts. During the timed frames only the
        // presentation group is updated.
        city.Run(60);
        var times = new List<double>();
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 600; i++)
        {
            var start = Stopwatch.GetTimestamp();
            city.World.Update<PresentationGroup>();
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        bytes = (GC.GetAllocatedBytesForCurrentThread() - bytes) / times.Count;
        // The median is read from the middle, so a few slow frames hardly affect it.
        times.Sort();
        Console.WriteLine($"1,000 far cars (< 1 ms and 12 draws): {times[times.Count / 2]:0.00} ms a frame, {bytes} bytes, "
            + $"{system.Drawn.Root.Transform.Children.Count} draws at most");
    }

    static void Open()
    {
        OpenGround.Open();
        DataManager.EnterScene(new EnterSceneRes { EntityId = Player, SelfInfo = new PlayerDataUpdate { EntityId = Player } });
        OpenGround.WaitFor(NetManager.CreateInstance());
        OpenGround.WaitFor(VehicleManager.CreateInstance());
    }

    /// <summary>Adds a vehicle whose driver is simulated by this client.</summary>
    static Vehicle Bring(int model, Vector3 place, float turn = 0)
    {
        var driver = new Engine.SceneObject("driver").Add<Driver>();
        // The driver needs its number before the message is built, since the seat refers to it as
        // the passenger.
        driver.SetNetId(++lastEntity);
        var frame = new FrameDataUpdate();
        var vehicle = frame.Vehicles.ApplyOneData();
        vehicle.EntityId = ++lastEntity;
        vehicle.Transform = new() { Position = place.ToNetVec3(), Rotate = new() { Y = turn } };
        vehicle.BaseInfo = new() { VehicleBaseId = model };
        vehicle.DestructibleInfo = new() { CanUse = true };
        vehicle.VehicleStatus = new() { SeatList = { new VehicleSeatInfo { IsDriver = true, PassengerId = driver.NetId } } };
        vehicle.NetProxyInfo = new() { HostEntity = Player };
        vehicle.PathInfo = new() { PathInfo = new(), MaxSpeed = 14 };
        DataManager.UpdateFrameData(frame, false);
        // The vehicle appears only after some steps of the game. Waiting here lets callers use the
        // returned object at once, and keeps its creation out of their measurements.
        while (!VehicleManager.Contains(lastEntity))
            OpenGround.Step();
        return VehicleManager.VehiclesList[lastEntity];
    }

    sealed class Driver : Controller
    {
        public override EntityType EntityType => EntityType.Npc;
    }
}
