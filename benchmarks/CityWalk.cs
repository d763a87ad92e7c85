/*
 * Starts a server with its clients, gives them the activity that the argument names, and prints a
 * line of figures for each part of the run. An unknown name leaves the clients just walking. All
 * activities are set before the first measured part, so each part covers the same load. After the
 * last part, AskOften measures single requests while nobody walks any more.
 */
using System.Diagnostics;
using Veyra.Protocol;

/// <summary>Prints how punctual the server is with many clients, and what each kind of activity costs it.</summary>
static class CityWalk
{
    /// <summary>
    /// The first 16 clients speak. Since friends are paired by neighbouring numbers, these are
    /// eight complete pairs.
    /// </summary>
    const int Speakers = 16;

    /// <summary>Number of neighbours.</summary>
    const int Townspeople = 300;

    /// <summary>Side in metres of the square on which the neighbours stand.</summary>
    const int Square = 110;

    public static async Task Run(string who, int seconds)
    {
        // These 1,200 additional things bring the city's total to 5,000.
        var crowded = who == "users" ? StandingThings.With(1200, "Things.json") : null;
        // The extra things must exist before the server starts, because their folder is passed on
        // its command line.
        using var city = await CityServer.Start(who == "drivers", packages: crowded);
        if (who == "townspeople")
            await city.People[0].Gather(Townspeople, Square);
        for (var i = 0; i < city.People.Length; i++)
        {
            city.People[i].Frightens = who == "townspeople";
            city.People[i].Dresses = who == "dressers";
            // Flipping the lowest bit pairs 0 with 1, 2 with 3 and so on, so friendship is mutual.
            // It needs an even number of clients.
            city.People[i].Friend = who == "talkers" ? city.People[i ^ 1] : null;
            city.People[i].Speaks = who == "talkers" && i < Speakers;
            if (who == "buyers")
                await city.People[i].BeginToBuy();
            if (who == "users")
                await city.People[i].BeginToUse();
        }
        // A part lasts 30 seconds, or less if the whole run is shorter. The run is made of whole
        // parts: 60 seconds give two lines, 20 seconds give one.
        for (var part = Math.Min(seconds, 30); seconds > 0; seconds -= part)
        {
            var time = Stopwatch.StartNew();
            // The processor time counts from the start of the server, so it is read before the
            // walk and subtracted afterwards. Divided by the elapsed time, it gives cores: 15
            // seconds of work in 30 seconds are 0.50.
            var used = city.Used;
            var errors = await city.Walk(part);
            var bytes = city.People.Sum(static walker => walker.Allocated.Bytes);
            var messages = city.People.Sum(static walker => walker.Allocated.Messages);
            Console.WriteLine($"{errors.Length} frames, 99 of 100 within {errors[errors.Length * 99 / 100]:0.0} ms of their time "
                + $"({100.0 * errors.Count(static error => error <= 5) / errors.Length:0.0} % within "
                + $"5), {city.People.Average(static walker => walker.Received) / part / 1024:0} KB/s; "
                + $"server: {(city.Used - used) / time.Elapsed:0.00} cores, {city.Megabytes} MB; "
                + $"{(double)bytes / messages:0.0} bytes allocated a frame "
                + $"received, {city.People.Max(static walker => walker.SeenPlayers)} others and "
                + $"{city.People.Max(static walker => walker.SeenVehicles)} vehicles in one"
                + (who == "townspeople" ? $", {city.People.Max(static walker => walker.SeenNeighbours)} neighbours" : "")
                + (who == "talkers" ? $"; each heard {city.People.Average(static walker => walker.Heard.Voices) / part:0} packets and "
                + $"{city.People.Average(static walker => walker.Heard.Lines) / part:0} lines a second" : "")
                + (who == "buyers" ? Waits(city) : "")
                + (who == "users" ? $"; {city.People.Sum(static walker => walker.SeenTins)} times somebody saw a tin fall" : ""));
        }
        if (crowded != null)
            Directory.Delete(crowded, recursive: true);
        await AskOften(city.People[0]);
    }

    static string Waits(CityServer city)
    {
        // Sorting makes the last element the longest wait, and the one at 99 hundredths of the
        // length the percentile: number 198 of 200.
        var waits = city.People.SelectMany(static walker => walker.TakeWaits()).Order().ToArray();
        return $"; {waits.Length} bought something, 99 of 100 within {waits[waits.Length * 99 / 100]:0.0} ms, all within {waits[^1]:0.0}";
    }

    /// <summary>Sends one request after the other, since the server limits the number of open requests.</summary>
    static async Task AskOften(Walker walker)
    {
        const int count = 1000;
        var times = new List<double>();
        for (var i = 0; i < count; i++)
        {
            var start = Stopwatch.GetTimestamp();
            await walker.Ask(GatewayCmd.PingToGateway, new Ping());
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        // Both figures are read by position, number 500 for the median and 990 for the percentile,
        // so the list has to be sorted first.
        times.Sort();
        Console.WriteLine($"A request and its reply: {times[count / 2]:0.000} ms, 99 of 100 within {times[count * 99 / 100]:0.000} ms");
    }
}
