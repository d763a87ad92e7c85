/*
 * Drives simulated cities of different sizes and prints the time and memory of their frames beside
 * the limits. Run picks measurements by words in their description. Cross times only the loading
 * of roads while the view moves quickly through a large city. Measure lets a city run in first and
 * then times whole frames, with people, parked cars, wheels or a police chase if asked for. Both
 * build a new city for each drive or measurement and dispose of it afterwards, so results don't
 * carry over.
 */
using System.Diagnostics;
using System.Numerics;
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Police;
using CitySim.Props;
using CitySim.Traffic;
using CitySim.Traffic.Parking;
using CitySim.Traffic.Wheels;
using CityTests;
using Engine;
using Engine.Entities;
using Engine.Physics;

/// <summary>Times the traffic of a whole city. Each frame has one physics step of 0.04 s.</summary>
static class TrafficFrames
{
    /// <summary>
    /// Set by Run before the first measurement. Measure skips those whose aim doesn't contain it.
    /// </summary>
    static string wanted = "";

    /// <summary>Runs the measurements whose description contains the words.</summary>
    internal static void Run(string words)
    {
        wanted = words;
        if ("at 200 km/h".Contains(words))
            Cross();
        Measure(2048, 4900, usesWorkers: false, "> 0.76 million");
        Measure(2048, 4900, usesWorkers: true, "> 2 million");
        Measure(1024, 500, usesWorkers: true, "< 3 ms a frame");
        Measure(1024, 500, usesWorkers: true, "the nearest on wheels < 3 ms a frame", parkedShare: 1, hasWheels: true);
        Measure(1024, 500, usesWorkers: true, "beside parked cars < 3 ms a frame", parkedShare: 1);
        Measure(1024, 500, usesWorkers: true, "with 3,000 people < 2 ms a frame", people: 3000);
        Measure(1024, 500, usesWorkers: true,
            "with buses and trams, 2,400 things that can break and a chase < 0.8 ms a frame more", things: 2400);
    }

    /// <summary>
    /// Drives four kilometres at 200 km/h, with one frame each 0.04 s. Other programs only make frames longer, so the shortest of several
    /// drives counts.
    /// </summary>
    static void Cross()
    {
        // Takes the minimum frame by frame, not the best drive as a whole. This works because
        // every drive follows the same way, so equal indices stand for the same place.
        var times = Enumerable.Range(0, 3).Select(static _ => Drive()).Aggregate(static (one, other) => [.. one.Zip(other, Math.Min)]);
        Array.Sort(times);
        Console.WriteLine($"{times[^1]:0.00} ms of loading in a frame at most (< 4), in 9 of 10 {times[times.Length * 9 / 10]:0.00}");
    }

    static double[] Drive()
    {
        const float speed = 200 / 3.6f;
        using var city = new DrivenCity(4096, 250, reach: 300, streams: true);
        city.AddPeople(250, reach: 160);
        var people = city.World.Query().All<StateComponent>();
        var streaming = city.World.System<TrafficRoadStreamingSystem>();
        // The system is switched off so that city.Run doesn't load roads as well. Follow is called
        // by hand instead, which allows timing it alone.
        streaming.Enabled = false;
        var times = new List<double>();
        var (after, there, walking, driving) = (0L, 0, 0, 0);
        for (var way = 0f; way < 3600; way += speed * DrivenCity.Step)
        {
            // X goes to 1800 and back while Z rises steadily to 1800, so the way back crosses new
            // ground. At way 2400 the point is at (1200, 0, 1200). The whole path is 3600 * 1.118,
            // about 4,025 m.
            city.World.CullPoint = new Vector3(way > 1800 ? 3600 - way : way, 0, way / 2);
            var start = Stopwatch.GetTimestamp();
            streaming.Follow(mostAtOnce: 1);
            // The code is still being compiled on the first metres, which players don't experience.
            if (way > 300)
                times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            // The simulation runs outside the timed part, but it must run in each frame so that
            // cars and people follow the moving point.
            city.Run();
            (walking, driving) = (walking + people.Count, driving + city.CountDriving());
            // Zero means not measured yet, so this slow forced collection happens once. It too
            // lies outside the timed part.
            if (after == 0 && way > 1000)
                after = GC.GetTotalMemory(forceFullCollection: true);
        }
        for (var path = 0; path < city.Graph.Count; path++)
            there += city.Graph.IsLoaded(path) ? 1 : 0;
        Console.WriteLine($"{there} of {city.Graph.Count} paths are there, {after >> 20} MB after a kilometre, "
            + $"{GC.GetTotalMemory(forceFullCollection: true) >> 20} MB at the end; {driving / times.Count} cars drive, "
            + $"{walking / times.Count} people walk");
        return [.. times];
    }

    /// <summary>
    /// A city is built, filled and run for 1500 frames before the 1500 timed ones. The optional
    /// parameters add their load only if they aren't zero or false, and things also bring the
    /// player and the chase.
    /// </summary>
    static void Measure(int size, int cars, bool usesWorkers, string aim, int people = 0,
        int things = 0, float parkedShare = 0, bool hasWheels = false)
    {
        if (!aim.Contains(wanted))
            return;
        using var city = new DrivenCity(size, cars, usesWorkers, hasLines: things > 0);
        city.World.SetConfig(new TrafficParkingConfig { ParkedShare = parkedShare, IdleDuration = new(60, 600) });
        if (people > 0)
            city.AddPeople(people);
        var player = things > 0 ? AddThings(city, things) : null;
        if (hasWheels)
            city.PaveAll();
        // The cars drive a little first, so that the busiest place is chosen from moving traffic
        // and not from the starting positions.
        city.Run(100);
        if (hasWheels)
            city.World.CullPoint = city.Busiest(42);
        city.Run(1400);
        // The chase begins only after the city has run in, so the timed frames contain it from the
        // start.
        if (player != null)
            city.World.System<ChaserController>().StartChase();
        var (chased, fled) = (0, Entity.None);
        var times = new List<double>();
        // Counts the bytes of this thread only. What worker threads allocate isn't included.
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 1500; i++)
        {
            var start = Stopwatch.GetTimestamp();
            city.Run();
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            if (player == null)
                continue;
            // The player moves with one of the cars, so that the police have somebody to chase.
            if (!city.World.Exists(fled))
                fled = city.Cars.First;
            // The player is moved after the clock has been read, so this costs no measured time.
            // If the followed car has been removed, the first car takes its place.
            player.Transform.Position = city.World.Read<LocalTransform>(fled).Position;
            chased += city.World.System<ChaserController>() is { IsChasing: true, Cars.Length: > 0 } ? 1 : 0;
        }
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        times.Sort();
        // The median keeps a few interrupted frames from changing the result.
        var median = times[times.Count / 2];
        if (player != null)
            Console.WriteLine($"{city.World.System<ChaserController>().Cars.Length} patrol cars, behind him in {chased} "
                + $"of {times.Count} frames");
        if (hasWheels)
            Console.WriteLine($"{city.World.Query().All<VehicleOutput>().Count} on wheels");
        // Cars per millisecond divided by 1000 are millions of cars a second: 4000 cars in 2 ms
        // give 2.00.
        Console.WriteLine($"{city.Cars.Count} cars, {(usesWorkers ? "all threads" : "one thread")}: {median:0.00} ms a frame, "
            + $"{city.Cars.Count / median / 1000:0.00} million cars a second ({aim}); {city.CountDriving()} drive; "
            + $"{allocated / 1500} bytes a frame");
    }

    /// <summary>Adds breakable things all over the city, and a player whom the police chase.</summary>
    static RuntimeEntityAuthoring AddThings(DrivenCity city, int count)
    {
        city.PaveAll();
        // The fixed seed puts the things at the same places in each run, which keeps results
        // comparable.
        var random = new Random(1);
        city.World.Add(city.World.Create(), new PropMap([new PropKind
        {
            // Each thing takes four consecutive numbers, with X in the first and Z in the third. X
            // lies between -499.5 and 499.5, Z between -500 and 499.
            Places = [.. Enumerable.Range(0, count).SelectMany(_ => new[] { random.Next(-500, 500) + 0.5f, 0, random.Next(-500, 500), 0 })],
        }]));
        // The markers stand in a row 9 m apart, from X -450 to 441. At Z -700 they are outside the
        // square of the things.
        for (var i = 0; i < 100; i++)
            new SceneObject("vehicle").Add<CarMarker>().Transform.Position = new Vector3(i * 9 - 450, 0, -700);
        var player = new SceneObject("player").Add<RuntimeEntityAuthoring>();
        player.IsLocalPlayer = true;
        // The player stays here while the city runs in, and Measure moves him only in the timed
        // frames.
        player.Transform.Position = new Vector3(0, 60, 0);
        return player;
    }
}
