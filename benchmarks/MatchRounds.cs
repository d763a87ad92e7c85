using System.Diagnostics;

/// Twenty loot runs at once beside a full city, five times over: how punctual the server stays, and what it keeps.
static class MatchRounds
{
    const int InCity = 64, Players = 80, Rounds = 5, Easy = 1;

    public static async Task Run()
    {
        using var city = await CityServer.Start(walkers: InCity + Players);
        var players = city.People[InCity..];
        for (var round = 1; round <= Rounds; round++)
        {
            await Task.WhenAll(players.Select(static player => player.Play(Easy)));
            var (time, used) = (Stopwatch.StartNew(), city.Used);
            var errors = await city.Walk(20);
            Console.WriteLine($"{round * Players / 4} matches: 99 of 100 frames within {errors[errors.Length * 99 / 100]:0.0} ms of their time; "
                + $"server: {(city.Used - used) / time.Elapsed:0.00} cores, {city.Megabytes} MB, {players.Max(static player => player.SeenNeighbours)} guards around one");
            await Task.WhenAll(players.Select(static player => player.GoHome()));
        }
    }
}
