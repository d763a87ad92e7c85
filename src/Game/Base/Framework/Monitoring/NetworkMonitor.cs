/*
 * Gathers response times over a period and posts their average and maximum as one trace event. No
 * timer runs here: Add closes the period when a sample arrives at or after its end, so a period
 * without answers reports nothing.
 */
using System.Globalization;

namespace Veyra.Base.Framework;

/// <summary>Measures the response time of the game server, based on the answers to heartbeats.</summary>
static class NetworkMonitor
{
    static string host = "";
    static int port, interval;
    static double end;
    static int answers;
    static double sum, longest;

    internal static void Start(string host, int port, int interval)
    {
        (NetworkMonitor.host, NetworkMonitor.port, NetworkMonitor.interval) = (host, port, interval);
        // Drops samples of the previous server, so they aren't reported under the new host.
        Begin();
    }

    /// <summary>Adds the duration of one exchange in milliseconds.</summary>
    internal static void Add(double time)
    {
        // Counting comes before the report, so the division below never sees zero. Samples of 40,
        // 60 and 110 give an average of 70 and a longest of 110.
        answers++;
        sum += time;
        longest = Math.Max(longest, time);
        if (Time.UnscaledNow < end)
            return;
        Trace.PostEvent("NetworkMonitoring", attributes: new Dictionary<string, string>
        {
            ["host"] = host, ["port"] = $"{port}", ["answers"] = $"{answers}", ["average(ms)"] = Write(sum / answers),
            ["longest(ms)"] = Write(longest),
        });
        Begin();
    }

    static void Begin()
    {
        // Counts from now, not from the previous end: with an interval of 30, a period due at 30
        // but closed at 34 is followed by one ending at 64.
        end = Time.UnscaledNow + interval;
        answers = 0;
        sum = longest = 0;
    }

    static string Write(double time) => time.ToString("F0", CultureInfo.InvariantCulture);
}
