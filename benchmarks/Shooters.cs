/*
 * Compares two measurements of the same running city: first everybody walks, then they also shoot.
 * Subtracting the first from the second leaves the processor time that shooting adds, which is
 * divided by the hits.
 */
using System.Diagnostics;

/// <summary>Prints how punctual the server stays while 64 players fire at each other, and what a hit costs it.</summary>
static class Shooters
{
    const int Seconds = 15;

    internal static async Task Run()
    {
        using var city = await CityServer.Start();
        var walking = await Measure(city);
        // Flipping the lowest bit forms pairs that shoot at each other: 0 with 1, 2 with 3. This
        // needs an even number of people.
        for (var i = 0; i < city.People.Length; i++)
            await city.People[i].BeginToShoot(city.People[i ^ 1]);
        await city.Walk(3);
        var shooting = await Measure(city);
        // For example, 0.02 cores more at 100 hits a second are 200 µs a hit. The lower limit of 1
        // avoids dividing by zero.
        Console.WriteLine($"64 players shoot, 99 of 100 frames within {shooting.Late:0.0} ms of their time (< 5; "
            + $"{walking.Late:0.0} while they only walk); "
            + $"{shooting.Hits:0} hits a second, {(shooting.Cores - walking.Cores) * 1e6 / Math.Max(shooting.Hits, 1):0} µs each with its "
            + $"shot and all who are told of it");
    }

    static async Task<(double Late, double Cores, double Hits)> Measure(CityServer city)
    {
        var (used, time) = (city.Used, Stopwatch.StartNew());
        var errors = await city.Walk(Seconds);
        return (errors[errors.Length * 99 / 100], (city.Used - used) / time.Elapsed,
            city.People.Sum(static walker => walker.HitsSeen) / (double)Seconds);
    }
}
