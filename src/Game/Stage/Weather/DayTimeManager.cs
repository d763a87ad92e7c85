using Veyra.Protocol;

namespace Veyra.Stage.Weather;

/// Two clocks: what time the server has, and what time it is in the game, where a day is short.
public sealed class DayTimeManager : BaseManager<DayTimeManager>
{
    /// No message is longer under way, in milliseconds.
    const long LongestWay = 60_000;

    static readonly DateTime startTime = new(2024, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    /// In seconds of the game, at the last word of the server.
    double gameTimeWhenSyncInSec;

    double timeWhenSync;
    double elapsedGameTime;
    long serverTimeStamp;
    double stampedAt;
    int timeRatio;

    /// The game's clock stands still while this is off.
    public static bool AutoTickTime { get; set; } = true;

    public static DateTime GameTime => startTime.AddSeconds(p_instance?.elapsedGameTime ?? 0);

    public static double ElapsedGameTime => p_instance?.elapsedGameTime ?? 0;

    /// Before, the game's hour is a guess.
    public static bool HasHeardServer => p_instance is { serverTimeStamp: > 0 };

    public static int TimeRatio => p_instance?.timeRatio ?? 0;

    /// 0 to 24.
    public static float Hour => (float)GameTime.TimeOfDay.TotalHours;

    public static void ProcessNetData(TimeInfo? timeInfo, long nowServerStamp)
    {
        var clock = p_instance!;
        clock.serverTimeStamp = nowServerStamp;
        clock.stampedAt = Time.UnscaledNow;
        if (timeInfo != null)
            HandleServerInitMsg(nowServerStamp, timeInfo.NowDayTime, timeInfo.TimeRatio);
    }

    /// The server's word is as old as its stamp, as far as both clocks agree. Where this machine's is wrong, the word holds
    /// as it is: everybody sees the same sky.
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

    /// The server's clock, in Unix milliseconds. It goes on between two messages.
    public static long GetServerTimeStamp() =>
        p_instance is { } clock ? clock.serverTimeStamp + (long)((Time.UnscaledNow - clock.stampedAt) * 1000) : 0;

    /// <summary>
    /// The server's clock when it sent the message that is being read, in Unix milliseconds. A message that was held up is older than now.
    /// </summary>
    public static long GetSendingTimeStamp() => p_instance is { serverTimeStamp: > 0 and var stamp } ? stamp : GetServerTimeStamp();

    public static long GetServerTimeSeconds() => GetServerTimeStamp() / 1000;

    /// 0 is Sunday.
    public static int GetDayOfWeekFromSeconds() => (int)ServerTime(GetServerTimeSeconds()).DayOfWeek;

    public static ClockTime GetClockTime() => p_instance == null ? default : new ClockTime(GameTime.Hour, GameTime.Minute, GameTime.Second);

    /// How long it still is; empty when it is over.
    public static string GetLastTimeDHString(long endTime)
    {
        var left = endTime - GetServerTimeSeconds();
        return left <= 0 ? "" : Phrase.Of("{0}天{1}小时", left / 86400, left % 86400 / 3600);
    }

    public static string GetTimeStringYMDHM(long endTime) => $"{ServerTime(endTime):yyyy-MM-dd HH:mm}";

    protected override Task OnInit()
    {
        CitySim.Core.CityClock.Now = static () => GetServerTimeStamp() / 1000d;
        // A noon in May, until the server has spoken.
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
