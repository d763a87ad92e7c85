using Engine;
using Engine.Drawing;
using Veyra.Framework.Core;
using Veyra.NetModule;

namespace Veyra.Gameplay.Flow;

/// The time of day as the server has it, and its light.
[StandIn("weather")]
public sealed class DayTimeManager : BaseManager<DayTimeManager>
{
    const int Day = 86400;

    static double setAt, stampedAt;
    static long serverStamp;
    static TimeInfo? time;

    /// 0 to 24; noon before the server has spoken.
    public static float Hour => time == null ? 12 : (float)((time.NowDayTime + (Time.UnscaledNow - setAt) * time.TimeRatio) % Day / 3600);

    /// The server's clock, in Unix milliseconds. It goes on between two messages.
    public static long GetServerTimeStamp() => serverStamp + (long)((Time.UnscaledNow - stampedAt) * 1000);

    public static long GetServerTimeSeconds() => GetServerTimeStamp() / 1000;

    public static void ProcessNetData(TimeInfo? now, long nowServerStamp)
    {
        (serverStamp, stampedAt) = (nowServerStamp, Time.UnscaledNow);
        if (now == null)
            return;
        (time ??= new TimeInfo()).CloneFrom(now);
        setAt = Time.UnscaledNow;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (time != null)
            Graphics.Daylight = Daylight.At(Hour);
    }
}
