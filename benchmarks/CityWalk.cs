using System.Diagnostics;
using Veyra.NetModule;

/// 64 clients walk near each other. Prints how punctual the server is, and what that costs it.
static class CityWalk
{
    const int Walkers = 64;

    public static async Task Run(int seconds)
    {
        var folder = Directory.CreateTempSubdirectory("veyra-walk").FullName;
        using var server = Process.Start(new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "../../Server/release/veyra-server"), ["--port", "0", "--web-port", "0", "--data", folder])
        {
            RedirectStandardOutput = true,
        })!;
        try
        {
            var web = (await server.StandardOutput.ReadLineAsync())!.Split(' ')[^1];
            _ = server.StandardOutput.ReadToEndAsync();
            var walkers = Enumerable.Range(0, Walkers).Select(static number => new Walker(number)).ToArray();
            foreach (var walker in walkers)
                await walker.Enter(web);
            await Walk(walkers, 5);
            Array.ForEach(walkers, static walker => walker.Forget());
            for (var part = Math.Min(seconds, 30); seconds > 0; seconds -= part)
            {
                var (time, used) = (Stopwatch.StartNew(), server.TotalProcessorTime);
                await Walk(walkers, part);
                server.Refresh();
                var errors = walkers.SelectMany(static walker => walker.Errors()).Order().ToArray();
                var (bytes, messages) = (walkers.Sum(static walker => walker.Allocated.Bytes), walkers.Sum(static walker => walker.Allocated.Messages));
                Console.WriteLine($"{errors.Length} frames, 99 of 100 within {errors[errors.Length * 99 / 100]:0.0} ms of their time ({100.0 * errors.Count(static error => error <= 5) / errors.Length:0.0} % within 5); "
                    + $"server: {(server.TotalProcessorTime - used) / time.Elapsed:0.00} cores, {server.WorkingSet64 >> 20} MB; {(double)bytes / messages:0.0} bytes allocated a frame received, {walkers.Max(static walker => walker.SeenPlayers)} others in one");
                Array.ForEach(walkers, static walker => walker.Forget());
            }
            await AskOften(walkers[0]);
        }
        finally
        {
            server.Kill();
            await server.WaitForExitAsync();
            Directory.Delete(folder, recursive: true);
        }
    }

    static async Task Walk(Walker[] walkers, int seconds)
    {
        using var timer = new PeriodicTimer(TimeSpan.FromSeconds(1 / 30d));
        for (var time = Stopwatch.StartNew(); time.Elapsed.TotalSeconds < seconds; await timer.WaitForNextTickAsync())
            foreach (var walker in walkers)
                walker.Step(Stopwatch.GetElapsedTime(0).TotalSeconds);
    }

    static async Task AskOften(Walker walker)
    {
        var times = new List<double>();
        for (var i = 0; i < 2000; i++)
        {
            var start = Stopwatch.GetTimestamp();
            await walker.Ask<Pong>(5, 2, new Ping());
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        times.Sort();
        Console.WriteLine($"A request and its reply: {times[1000]:0.000} ms, 99 of 100 within {times[1980]:0.000} ms");
    }
}
