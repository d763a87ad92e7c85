using Veyra.Protocol;

namespace Veyra.Stage.Weather;

/// <summary>Provides the time of the server and the time in the game, where days are shorter.</summary>
public sealed class DayTimeManager : BaseManager<DayTimeManager>
{
    /// <summary>Maximum plausible delay of a message in milliseconds.</summary>
    const long LongestWay = 60_000;

    static readonly DateTime startTime = new(2024, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>Game time in seconds when the server last sent it.</summary>
    double gameTimeWhenSyncInSec;

    double timeWhenSync;
    double elapsedGameTime;
    long serverTimeStamp;
    double stampedAt;
    int timeRatio;

    /// <summary>Whether the game's clock runs.</summary>
    public static bool AutoTickTime { get; set; } = true;

    public static DateTime GameTime => startTime.AddSeconds(p_instance?.elapsedGameTime ?? 0);

    public static double ElapsedGameTime => p_instance?.elapsedGameTime ?? 0;

    /// <summary>Whether the server has sent the time. Before that, the game time is a default value.</summary>
    public static bool HasHeardServer => p_instance is { serverTimeStamp: > 0 };

    public static int TimeRatio => p_instance?.timeRatio ?? 0;

    /// <summary>Hour of the game time, from 0 to 24.</summary>
    public static float Hour => (float)GameTime.TimeOfDay.TotalHours;

    public static void ProcessNetData(TimeInfo? timeInfo, long nowServerStamp)
    {
        var clock = p_instance!;
        clock.serverTimeStamp = nowServerStamp;
        clock.stampedAt = Time.UnscaledNow;
        if (timeInfo != null)
            HandleServerInitMsg(nowServerStamp, timeInfo.NowDayTime, timeInfo.TimeRatio);
    }

    /// <summary>
    /// Sets the game time sent by the server. It is corrected by the age of the message if the clocks of both machines agree. If this
    /// machine's clock is wrong, the time is used without correction, so that all players see the same sky.
    /// </summary>
    public static void HandleServerInitMsg(long serverTimeStamp, int nowTime, int ratio)
    {
        var offset = serverTimeStamp - Timer.CalcTimeSpanMm();
        MLog.Debug?.Log(LogModule.Gameplay + "DayTimeManager.HandleServerInitMsg The _timeStampOffset is:" + offset);
        DayTimeInit(nowTime + (Math.Abs(offset) < LongestWay ? (int)(offset / 1000) : 0), ratio);
    }

    public static void DayTimeInit(int nowTime, int ratio)
    {
        p_instance!.timeRatio = ratio;
        SetDayTime(nowTime);
    }

    public static void SetDayTime(double daytime)
    {
        var clock = p_instance!;
        clock.elapsedGameTime = clock.gameTimeWhenSyncInSec = daytime;
        clock.timeWhenSync = Time.UnscaledNow;
    }

    /// <summary>Returns the current time of the server as Unix time in milliseconds.</summary>
    public static long GetServerTimeStamp() =>
        p_instance is { } clock ? clock.serverTimeStamp + (long)((Time.UnscaledNow - clock.stampedAt) * 1000) : 0;

    /// <summary>
    /// The server's clock when it sent the message that is being read, in Unix milliseconds. A message that was held up is older than now.
    /// </summary>
    public static long GetSendingTimeStamp() => p_instance is { serverTimeStamp: > 0 and var stamp } ? stamp : GetServerTimeStamp();

    public static long GetServerTimeSeconds() => GetServerTimeStamp() / 1000;

    /// <summary>Returns the day of the week by the server's time. 0 is Sunday.</summary>
    public static int GetDayOfWeekFromSeconds() => (int)ServerTime(GetServerTimeSeconds()).DayOfWeek;

    public static ClockTime GetClockTime() => p_instance == null ? default : new ClockTime(GameTime.Hour, GameTime.Minute, GameTime.Second);

    /// <summary>Returns the time that is left as a text with days and hours, or an empty text if it is over.</summary>
    public static string GetLastTimeDHString(long endTime)
    {
        var left = endTime - GetServerTimeSeconds();
        return left <= 0 ? "" : Phrase.Of("{0}天{1}小时", left / 86400, left % 86400 / 3600);
    }

    public static string GetTimeStringYMDHM(long endTime) => $"{ServerTime(endTime):yyyy-MM-dd HH:mm}";

    protected override Task OnInit()
    {
        CitySim.Core.CityClock.Now = static () => GetServerTimeStamp() / 1000d;
        // Until the server sends the time, it is noon on a day in May.
        DayTimeInit(121 * 86400 + 43200, 24);
        Listen(PlaceEvents.EnterScene, OnEnterScene);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (AutoTickTime)
            elapsedGameTime = gameTimeWhenSyncInSec + (Time.UnscaledNow - timeWhenSync) * timeRatio;
        var now = GameTime;
        WeatherTimeModule.SetTimeofDay(now.Second, now.Minute, now.Hour, now.Day, now.Month, now.Year, timeRatio);
    }

    static void OnEnterScene(EnterSceneRes reply) => ProcessNetData(reply.NowTime, reply.ServerStartStamp);

    static DateTime ServerTime(long seconds) => DateTime.UnixEpoch.AddSeconds(seconds);
}
