namespace Veyra.Stage.Entities;

/// Plays received snapshots a little late, so that there is always a next one to go to. A timeline trails the newest
/// snapshot by the buffer time and runs slightly faster or slower to stay there.
public static class SnapshotInterpolation
{
    /// The drift is how far the timeline lags behind where it should be.
    public static double Timescale(double drift, double catchupSpeed, double slowdownSpeed, double negativeThreshold,
        double positiveThreshold) =>
        drift > positiveThreshold ? 1 + catchupSpeed : drift < negativeThreshold ? 1 - slowdownSpeed : 1;

    /// The buffer time in send intervals that a line with this jitter needs.
    public static double DynamicAdjustment(double sendInterval, double jitterStandardDeviation, double dynamicAdjustmentTolerance) =>
        (sendInterval + jitterStandardDeviation) / sendInterval + dynamicAdjustmentTolerance;

    public static double TimelineClamp(double localTimeline, double bufferTime, double latestRemoteTime)
    {
        var target = latestRemoteTime - bufferTime;
        return Math.Clamp(localTimeline, target - bufferTime, target + bufferTime);
    }

    /// Whether the buffer grew. A full one takes nothing; of two with the same time the last stays.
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

    /// The two snapshots around the timeline, and how far it is from the first to the second. Outside of all, the nearest alone.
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

    /// Also forgets what lies behind. The buffer must hold something.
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
