using System.Diagnostics;
using CitySim.Core;
using CitySim.Traffic.Parking;
using CityTests;

/// What the traffic of a whole city costs: each frame has one physics step of 0.04 s.
static class TrafficFrames
{
    internal static void Run()
    {
        Measure(2048, 4900, usesWorkers: false, "> 0.76 million");
        Measure(2048, 4900, usesWorkers: true, "> 2 million");
        Measure(1024, 500, usesWorkers: true, "< 3 ms a frame");
        Measure(1024, 500, usesWorkers: true, "beside parked cars < 3 ms a frame", parkedShare: 1);
        Measure(1024, 500, usesWorkers: true, "with 3,000 people < 2 ms a frame more", people: 3000);
    }

    static void Measure(int size, int cars, bool usesWorkers, string aim, int people = 0, float parkedShare = 0)
    {
        using var city = new DrivenCity(size, cars, usesWorkers);
        city.World.SetConfig(new TrafficParkingConfig { ParkedShare = parkedShare, IdleDuration = new(60, 600) });
        if (people > 0)
            city.AddPeople(people);
        city.Run(1500);
        var times = new List<double>();
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 1500; i++)
        {
            var start = Stopwatch.GetTimestamp();
            city.Run();
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        times.Sort();
        var median = times[times.Count / 2];
        Console.WriteLine($"{city.Cars.Count} cars, {(usesWorkers ? "all threads" : "one thread")}: {median:0.00} ms a frame, "
            + $"{city.Cars.Count / median / 1000:0.00} million cars a second ({aim}); {city.CountDriving()} drive; {allocated / 1500} bytes a frame");
    }
}
