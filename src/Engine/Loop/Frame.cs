namespace Engine;

/// What a task can wait for inside the loop. All resume on the main thread and allocate nothing of their own.
public static class Frame
{
    /// The start of the next frame.
    public static FrameAwaiter Next() => new(FrameWaits.Kind.Time, double.NegativeInfinity);

    /// The first frame whose game time lies at least this many seconds ahead. Stands still while time does.
    public static FrameAwaiter Delay(double seconds) => new(FrameWaits.Kind.Time, Time.Now + seconds);

    /// The same by real time.
    public static FrameAwaiter DelayUnscaled(double seconds) => new(FrameWaits.Kind.UnscaledTime, Time.UnscaledNow + seconds);

    /// The late point of this frame, after all late updates; of the next frame when this one's is past.
    public static FrameAwaiter AfterLate() => new(FrameWaits.Kind.Late, 0);

    /// Goes on on the thread pool.
    public static ThreadSwitch ToThreadPool() => new(null);

    /// Goes on on the main thread, at once when already there.
    public static ThreadSwitch ToMainThread() => new(GameLoop.Current.MainThread);
}
