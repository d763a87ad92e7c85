using System.Diagnostics;

/// <summary>
/// Plays several rounds of twenty simultaneous loot runs beside a full city, with the same players, and prints how punctual the server
/// stays and how much memory it keeps. The first round loads the store and compiles the code; afterwards the memory should stay the same.
/// </summary>
static class MatchRounds
{
    const int InCity = 64, Players = 80, Easy = 1;

    public static async Task Run(int rounds)
    {
        using var city = await CityServer.Start(walkers: InCity + Players);
        var players = city.People[InCity..];
        Console.WriteLine($"Before the first match: {await Measure()}");
        for (var round = 1; round <= rounds; round++)
        {
            await Task.WhenAll(players.Select(static player => player.Play(Easy)));
            var (time, used) = (Stopwatch.StartNew(), city.Used);
            var errors = await city.Walk(20);
            var cores = (city.Used - used) / time.Elapsed;
            await Task.WhenAll(players.Select(static player => player.GoHome()));
            Console.WriteLine($"{round * Players / 4} matches: 99 of 100 frames within "
                + $"{errors[errors.Length * 99 / 100]:0.0} ms of their time; "
                + $"server: {cores:0.00} cores, {players.Max(static player => player.SeenNeighbours)} guards around one; "
                + $"afterwards {await Measure()}");
        }

        // Measures after a garbage collection. Scenes end shortly after their last player has left, so the clients walk for two seconds
        // first.
        async Task<string> Measure()
        {
            await city.Walk(2);
            return $"{await city.Collect() / 1e6:0.0} MB of objects, {city.Megabytes} MB in all";
        }
    }
}
