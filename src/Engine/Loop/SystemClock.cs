/*
 * Counts real seconds from its own creation, using the monotonic Stopwatch.
 */
using System.Diagnostics;

namespace Engine;

public sealed class SystemClock : IClock
{
    readonly long start = Stopwatch.GetTimestamp();

    public double Now => Stopwatch.GetElapsedTime(start).TotalSeconds;
}
