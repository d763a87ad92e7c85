using System.Diagnostics;
using System.Diagnostics.Tracing;
using System.Net;
using Microsoft.Diagnostics.NETCore.Client;
using Microsoft.Diagnostics.Tracing;
using Microsoft.Diagnostics.Tracing.Parsers;
using Microsoft.Diagnostics.Tracing.Parsers.Clr;

/// <summary>Starts the real server with a folder of its own, and clients who walk or drive near each other.</summary>
sealed class CityServer : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("veyra-walk").FullName;
    readonly Process program;

    CityServer(string? packages)
    {
        var path = Path.Combine(AppContext.BaseDirectory, "../../Server/release/veyra-server");
        string[] own = packages == null ? [] : ["--packages", packages];
        program = Process.Start(new ProcessStartInfo(path, ["--port", "0", "--web-port", "0", "--data", folder, "--console", .. own])
            { RedirectStandardOutput = true, RedirectStandardError = true })!;
        program.ErrorDataReceived += static (_, _) => { };
        program.BeginErrorReadLine();
        Web = program.StandardOutput.ReadLine()!.Split(' ')[^1];
        Game = program.StandardOutput.ReadLine()!.Split(' ')[^1];
    }

    public string Web { get; }

    public string Game { get; }

    public Walker[] People { get; private set; } = [];

    public TimeSpan Used => Now.TotalProcessorTime;

    public long Megabytes => Now.WorkingSet64 >> 20;

    Process Now
    {
        get
        {
            program.Refresh();
            return program;
        }
    }

    /// <summary>Starts the server and lets all clients enter. It has the vehicles of the city if the content was built.</summary>
    public static async Task<CityServer> Start(bool drive = false, int walkers = 64, string? packages = null)
    {
        var city = new CityServer(packages) { People = [.. Enumerable.Range(0, walkers).Select(static number => new Walker(number))] };
        foreach (var (number, walker) in city.People.Index())
        {
            // The server refuses too many connections from one address.
            await walker.Enter(city.Web, new IPAddress([127, 0, 0, (byte)(1 + number / 64)]));
            if (drive)
                await walker.TakeCar();
        }
        await city.Walk(5);
        return city;
    }

    /// <summary>
    /// Lets all clients walk for some seconds. Returns by how many milliseconds each server frame arrived too early or too late.
    /// </summary>
    public async Task<double[]> Walk(int seconds)
    {
        Array.ForEach(People, static walker => walker.Forget());
        using var timer = new PeriodicTimer(TimeSpan.FromSeconds(1 / 30d));
        for (var time = Stopwatch.StartNew(); time.Elapsed.TotalSeconds < seconds; await timer.WaitForNextTickAsync())
            foreach (var walker in People)
                walker.Step(Stopwatch.GetElapsedTime(0).TotalSeconds);
        return [.. People.SelectMany(static walker => walker.Errors()).Order()];
    }

    /// <summary>Makes the server collect its garbage, and returns the bytes of the objects that are left.</summary>
    public Task<long> Collect() => Task.Run(() =>
    {
        const ClrTraceEventParser.Keywords collect = ClrTraceEventParser.Keywords.GC | ClrTraceEventParser.Keywords.GCHeapCollect;
        using var session = new DiagnosticsClient(program.Id).StartEventPipeSession(
            new EventPipeProvider(ClrTraceEventParser.ProviderName, EventLevel.Informational, (long)collect));
        using var events = new EventPipeEventSource(session.EventStream);
        var (isFull, left) = (false, 0L);
        events.Clr.GCStart += collection => isFull = collection is { Depth: 2, Type: GCType.NonConcurrentGC };
        events.Clr.GCHeapStats += heap =>
        {
            if (!isFull || left > 0)
                return;
            left = heap.TotalPromoted;
            session.StopAsync(CancellationToken.None).Forget();
        };
        events.Process();
        return left;
    });

    public void Dispose()
    {
        program.Kill();
        program.WaitForExit();
        Directory.Delete(folder, recursive: true);
    }
}
