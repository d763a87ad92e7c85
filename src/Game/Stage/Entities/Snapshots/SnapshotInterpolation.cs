namespace Veyra.Stage.Entities;

/// <summary>
/// Plays received snapshots with a small delay, so that there is always a next one to interpolate to. The timeline follows the newest
/// snapshot at a distance of the buffer time, and is slightly accelerated or slowed down to keep that distance.
/// </summary>
public static class SnapshotInterpolation
{
    /// <summary>Returns the speed of the timeline. The drift is the time by which it lags behind its target.</summary>
    public static double Timescale(double drift, double catchupSpeed, double slowdownSpeed, double negativeThreshold,
        double positiveThreshold) =>
        drift > positiveThreshold ? 1 + catchupSpeed : drift < negativeThreshold ? 1 - slowdownSpeed : 1;

    /// <summary>Returns the buffer time, in send intervals, that a connection with this jitter needs.</summary>
    public static double DynamicAdjustment(double sendInterval, double jitterStandardDeviation, double dynamicAdjustmentTolerance) =>
        (sendInterval + jitterStandardDeviation) / sendInterval + dynamicAdjustmentTolerance;

    public static double TimelineClamp(double localTimeline, double bufferTime, double latestRemoteTime)
    {
        var target = latestRemoteTime - bufferTime;
        return Math.Clamp(localTimeline, target - bufferTime, target + bufferTime);
    }

    /// <summary>
    /// Adds a snapshot and returns whether the buffer has grown. A full buffer isn't changed. A snapshot with the same time is replaced.
    /// </summary>
    public static bool InsertIfNotExists<T>(SortedList<double, T> buffer, int bufferLimit, T snapshot) where T : struct, Snapshot
    {
        if (buffer.Count >= bufferLimit)
            return false;
        var before = buffer.Count;
        buffer[snapshot.remoteTime] = snapshot;
        return buffer.Count > before;
    }

    public static void InsertAndAdjust<T>(
        SortedList<double, T> buffer, int bufferLimit, T snapshot, ref double localTimeline, ref double localTimescale, float sendInterval,
        double bufferTime,
        double catchupSpeed, double slowdownSpeed, ref ExponentialMovingAverage driftEma, float catchupNegativeThreshold,
        float catchupPositiveThreshold,
        ref ExponentialMovingAverage deliveryTimeEma) where T : struct, Snapshot
    {
        if (buffer.Count == 0)
            localTimeline = snapshot.remoteTime - bufferTime;
        if (!InsertIfNotExists(buffer, bufferLimit, snapshot))
            return;
        if (buffer.Count >= 2)
            deliveryTimeEma.Add(buffer.GetValueAtIndex(buffer.Count - 1).localTime - buffer.GetValueAtIndex(buffer.Count - 2).localTime);
        localTimeline = TimelineClamp(localTimeline, bufferTime, snapshot.remoteTime);
        driftEma.Add(snapshot.remoteTime - localTimeline);
        localTimescale = Timescale(
            driftEma.Value - bufferTime, catchupSpeed, slowdownSpeed, sendInterval * catchupNegativeThreshold,
            sendInterval * catchupPositiveThreshold);
    }

    /// <summary>
    /// Finds the two snapshots around the timeline, and its position between them from 0 to 1. Outside of the buffered time, both are the
    /// nearest snapshot.
    /// </summary>
    public static void Sample<T>(SortedList<double, T> buffer, double localTimeline, out int from, out int to, out double t)
        where T : struct, Snapshot
    {
        for (var i = 0; i < buffer.Count - 1; i++)
        {
            var first = buffer.GetKeyAtIndex(i);
            var second = buffer.GetKeyAtIndex(i + 1);
            if (localTimeline < first || localTimeline > second)
                continue;
            from = i;
            to = i + 1;
            t = first == second ? 0 : (localTimeline - first) / (second - first);
            return;
        }
        from = to = buffer.GetKeyAtIndex(0) > localTimeline ? 0 : buffer.Count - 1;
        t = 0;
    }

    public static void StepTime(double deltaTime, ref double localTimeline, double localTimescale) =>
        localTimeline += deltaTime * localTimescale;

    /// <summary>Returns the snapshots around the timeline and removes all earlier ones. The buffer must not be empty.</summary>
    public static void StepInterpolation<T>(SortedList<double, T> buffer, double localTimeline, out T fromSnapshot, out T toSnapshot,
        out double t)
        where T : struct, Snapshot
    {
        Sample(buffer, localTimeline, out var from, out var to, out t);
        fromSnapshot = buffer.GetValueAtIndex(from);
        toSnapshot = buffer.GetValueAtIndex(to);
        for (; from > 0; from--)
            buffer.RemoveAt(0);
    }
}
