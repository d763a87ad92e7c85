namespace Veyra.Stage.Entities;

/// The server's time as we show it: it runs evenly, however unevenly the frames arrive. All who are moved by snapshots
/// follow this one timeline.
public sealed class TimeInterpolation
{
    const int ServerTickRate = 30, DriftEmaDuration = 1, DeliveryTimeEmaDuration = 2;
    const float TimelineOffset = 1.5f, DynamicAdjustmentTolerance = 1;
    const float CatchupNegativeThreshold = -1, CatchupPositiveThreshold = 0.5f;
    const double CatchupSpeed = 0.02f, SlowdownSpeed = 0.04f;

    readonly SortedList<double, TimeSnapshot> snapshots = new(32);
    ExponentialMovingAverage driftEma, deliveryTimeEma;
    double localTimeline, localTimescale = 1, bufferTimeMultiplier = 2;

    /// <summary>Seconds that a frame of ours usually lasts.</summary>
    double frameTime;

    public TimeInterpolation() => Init();

    public float ServerSendInterval => 1f / ServerTickRate;

    /// Seconds that we show the world late.
    public double BufferTime => ServerSendInterval * bufferTimeMultiplier;

    public double Offset => ServerSendInterval * TimelineOffset;

    public int BufferLimit => 32;

    /// The newest time of the server that has arrived.
    public double RemoteTimeStamp { get; private set; }

    /// The time of the server that is shown now.
    public double LocalTimeline => localTimeline;

    /// <summary>How many seconds ago somebody told the server what came with its frame of this time, if their line is as long as ours.
    /// The drift is measured before the timeline takes the step of our frame, and news have waited for that frame half its length.</summary>
    public double AgeOf(double remoteTime, double roundTrip) =>
        localTimeline + driftEma.Value - remoteTime + roundTrip + (ServerSendInterval - frameTime) / 2;

    public double LocalTime => Time.UnscaledNow;

    /// Seconds since 1970. They never jump back, as the time of day does.
    public static double ToRemoteTime(long milliseconds) => milliseconds / 1000d;

    public void Init()
    {
        snapshots.Clear();
        localTimeline = 0;
        localTimescale = 1;
        bufferTimeMultiplier = 2;
        RemoteTimeStamp = 0;
        driftEma = new(ServerTickRate * DriftEmaDuration);
        deliveryTimeEma = new(ServerTickRate * DeliveryTimeEmaDuration);
    }

    /// With each frame of the server.
    public void Add(long serverStamp)
    {
        RemoteTimeStamp = ToRemoteTime(serverStamp);
        bufferTimeMultiplier =
            SnapshotInterpolation.DynamicAdjustment(ServerSendInterval, deliveryTimeEma.StandardDeviation, DynamicAdjustmentTolerance);
        // After a long frame the newest counts.
        if (snapshots.Count == BufferLimit)
            snapshots.RemoveAt(0);
        SnapshotInterpolation.InsertAndAdjust(
            snapshots, BufferLimit, new TimeSnapshot(RemoteTimeStamp, LocalTime), ref localTimeline, ref localTimescale, ServerSendInterval,
            BufferTime,
            CatchupSpeed, SlowdownSpeed, ref driftEma, CatchupNegativeThreshold, CatchupPositiveThreshold, ref deliveryTimeEma);
    }

    public void Update()
    {
        if (snapshots.Count == 0)
            return;
        frameTime += (Time.UnscaledDelta - frameTime) * 0.1;
        SnapshotInterpolation.StepTime(Time.UnscaledDelta, ref localTimeline, localTimescale);
        SnapshotInterpolation.StepInterpolation(snapshots, localTimeline, out _, out _, out _);
    }
}
