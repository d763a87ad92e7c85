namespace Veyra.Base.Framework;

/// <summary>The game's clocks and frame timers, and methods that format times.</summary>
public sealed class Timer : BaseManager<Timer>
{
    static event Action? destroyAction;

    public static MainTimer Global { get; } = new();

    /// <summary>Timer that is ticked late in the frame.</summary>
    public static MainTimer GlobalLate { get; } = new();

    /// <summary>Timer that is ticked in each physics step.</summary>
    public static MainTimer GlobalFix { get; } = new();

    /// <summary>Timer with a thread of its own. It is created on first use.</summary>
    public static ThreadTimer Thread => field ??= new ThreadTimer();

    /// <summary>Local time in ticks of 100 nanoseconds.</summary>
    public static long Now { get; private set; }

    public static float DeltaTime { get; private set; }

    public static float FixedDeltaTime => Core.Time.StepLength;

    public static float Time { get; private set; }

    public static int FrameCount { get; private set; }

    public static void AddOnShutdown(Action callback) => destroyAction += callback;

    /// <summary>Returns the Unix time in seconds.</summary>
    public static long CalcTimeSpan() => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    /// <summary>Returns the Unix time in milliseconds.</summary>
    public static long CalcTimeSpanMm() => DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();

    public static long GetTimeStampSecond() => CalcTimeSpan();

    public static long GetTimeStampMilliSecond() => CalcTimeSpanMm();

    public static DateTime GetDateTimeByTimestamp(long seconds) => DateTime.UnixEpoch.AddSeconds(seconds);

    public static DateTime GetLocalTimeByTimestamp(long seconds) => GetDateTimeByTimestamp(seconds).ToLocalTime();

    public static DateTime GetLocalTimeByDateTime(DateTime time) => time.ToLocalTime();

    public static string GetTimeStringBySeconds(long seconds) => seconds < 0 ? "00:00" : TimeSpan.FromSeconds(seconds).ToString("c");

    public static string GetTimeStringMMSS(int seconds) => seconds < 0 ? "0:00" : $"{seconds / 60}:{seconds % 60:D2}";

    public static string GetTimeStringHHMMSS(int seconds) =>
        seconds < 0 ? "00:00:00" : $"{seconds / 3600:D2}:{seconds / 60 % 60:D2}:{seconds % 60:D2}";

    public static string GetTimeStringMMSSss(float seconds) =>
        seconds < 0 ? "00:00:00" : $"{(int)seconds / 60:D2}:{(int)seconds % 60:D2}:{(int)((seconds - MathF.Floor(seconds)) * 100):D2}";

    protected override void OnUpdate(float deltaTime)
    {
        Now = DateTime.Now.Ticks;
        DeltaTime = Core.Time.Delta;
        Time = (float)Core.Time.Now;
        FrameCount = Core.Time.Frame;
        Global.Update();
    }

    protected override void OnLateUpdate() => GlobalLate.Update();

    protected override void OnFixedUpdate() => GlobalFix.Update();

    protected override void OnShutdown()
    {
        try
        {
            destroyAction?.Invoke();
        }
        catch (Exception exception)
        {
            MLog.Exception(exception);
        }
    }
}
