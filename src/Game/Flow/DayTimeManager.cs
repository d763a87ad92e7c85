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

    static double setAt;
    static TimeInfo? time;

    /// 0 to 24; noon before the server has spoken.
    public static float Hour => time == null ? 12 : (float)((time.NowDayTime + (Time.UnscaledNow - setAt) * time.TimeRatio) % Day / 3600);

    public static void Set(TimeInfo? now)
    {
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
