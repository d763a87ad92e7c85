namespace Engine;

/// <summary>Awaitable points in time of the game loop. All continue on the main thread, except <see cref="ToThreadPool"/>.</summary>
public static class Frame
{
    /// <summary>Waits for the start of the next frame.</summary>
    public static FrameAwaiter Next() => new(FrameWaits.Kind.Time, double.NegativeInfinity);

    /// <summary>Waits for this many seconds of game time, which doesn't advance while the game is paused.</summary>
    public static FrameAwaiter Delay(double seconds) => new(FrameWaits.Kind.Time, Time.Now + seconds);

    /// <summary>Waits for this many seconds of real time.</summary>
    public static FrameAwaiter DelayUnscaled(double seconds) => new(FrameWaits.Kind.UnscaledTime, Time.UnscaledNow + seconds);

    /// <summary>Waits until all late updates of this frame have run, or those of the next frame if they are already over.</summary>
    public static FrameAwaiter AfterLate() => new(FrameWaits.Kind.Late, 0);

    /// <summary>Continues on the thread pool.</summary>
    public static ThreadSwitch ToThreadPool() => new(null);

    /// <summary>Continues on the main thread, immediately if it is already there.</summary>
    public static ThreadSwitch ToMainThread() => new(GameLoop.Current.MainThread);
}
