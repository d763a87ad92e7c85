using System.Diagnostics;
using ProtocolTests;

/// <summary>Reads damaged messages for a minute. The first unexpected exception ends it and prints the seed.</summary>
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
