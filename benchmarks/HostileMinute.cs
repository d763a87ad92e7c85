using System.Diagnostics;
using ProtocolTests;

/// Reads bad message bodies for a minute. The first that does harm ends it with its seed.
static class HostileMinute
{
    public static void Run()
    {
        var seed = Environment.TickCount;
        long refused = 0, read = 0;
        for (var time = Stopwatch.StartNew(); time.Elapsed < TimeSpan.FromMinutes(1); seed++)
        {
            refused += HostileBodies.Read(seed);
            read += 2 * MessageTypes.All.Length;
        }
        Console.WriteLine($"{read} bad bodies read, {refused} refused, no harm done.");
    }
}
