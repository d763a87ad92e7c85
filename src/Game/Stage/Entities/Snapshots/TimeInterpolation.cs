namespace Veyra.Stage.Entities;

/// <summary>
/// The server's time as shown by this client. It advances evenly, even if the server's frames arrive irregularly. All movements based on
/// snapshots use this timeline.
/// </summary>
public sealed class TimeInterpolation
{
    const int ServerTickRate = 30, DriftEmaDuration = 1, DeliveryTimeEmaDuration = 2;
    const float TimelineOffset = 1.5f, DynamicAdjustmentTolerance = 1;
    const float CatchupNegativeThreshold = -1, CatchupPositiveThreshold = 0.5f;
    const double CatchupSpeed = 0.02f, SlowdownSpeed = 0.04f;

    readonly SortedList<double, TimeSnapshot> snapshots = new(32);
    ExponentialMovingAverage driftEma, deliveryTimeEma;
    double localTimeline, localTimescale = 1, bufferTimeMultiplier = 2;

    /// <summary>Average duration of a frame of this client in seconds.</summary>
    double frameTime;

    public TimeInterpolation() => Init();

    public float ServerSendInterval => 1f / ServerTickRate;

    /// <summary>Delay in seconds with which the world is shown.</summary>
    public double BufferTime => ServerSendInterval * bufferTimeMultiplier;

    public double Offset => ServerSendInterval * TimelineOffset;

    public int BufferLimit => 32;

    /// <summary>Time of the newest frame received from the server, in seconds.</summary>
    public double RemoteTimeStamp { get; private set; }

    /// <summary>Time of the server that is currently shown, in seconds.</summary>
    public double LocalTimeline => localTimeline;

    /// <summary>
    /// Estimates how many seconds ago another client sent the data in a server's frame with this time. Assumes that its connection is as
    /// fast as this client's. The drift is measured before the timeline advances by the current frame, and data wait half a frame on
    /// average until they are processed.
    /// </summary>
    public double AgeOf(double remoteTime, double roundTrip) =>
        localTimeline + driftEma.Value - remoteTime + roundTrip + (ServerSendInterval - frameTime) / 2;

    public double LocalTime => Time.UnscaledNow;

    /// <summary>Converts a time of the server to seconds since 1970. Unlike the time of day, it never jumps back.</summary>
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

    /// <summary>Adds the time of a frame. Must be called for each frame of the server.</summary>
    public void Add(long serverStamp)
    {
        RemoteTimeStamp = ToRemoteTime(serverStamp);
        bufferTimeMultiplier =
            SnapshotInterpolation.DynamicAdjustment(ServerSendInterval, deliveryTimeEma.StandardDeviation, DynamicAdjustmentTolerance);
        // After a long frame the buffer may be full. The newest snapshot is then more important than the oldest.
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
