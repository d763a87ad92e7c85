using Engine.Drawing;

namespace Veyra.Play.Settings;

/// A machine that runs hot gets a simpler picture, and fewer of them, until it has cooled down. A level counts only when it has
/// lasted, so nothing flickers to and fro.
public sealed class ThermalAdaptiveManager(IThermalReadings readings)
{
    /// In seconds.
    const float CheckPeriod = 5, QualityChangeCooldown = 10, QualityStableDuration = 15, NotificationPeriod = 100;

    /// Degrees Celsius above which it is hot, and hottest.
    const float Hot = 40, Hottest = 44;

    /// The status from which on the system itself complains.
    const int Moderate = 2;

    /// By level, the hottest first: the most frames a second, and the share of the distance for which shadows are exact.
    static readonly (int Frames, float Shadows, bool IsSmooth)[] levels =
        [(30, 0.1f, false), (30, 0.3f, true), (60, 1, true), (int.MaxValue, 1, true)];

    double lastCheckTime, lastQualityChangeTime, qualityStableStartTime, lastLogTime;
    int lastQualityLevel, stableQualityLevel;

    /// In each frame.
    public void Update()
    {
        if (Time.Now - lastCheckTime <= CheckPeriod)
            return;
        lastCheckTime = Time.Now;
        ChangeRenderQuality(LevelOf(readings.GetThermalStatus(), readings.GetBatteryTemperature()));
    }

    static int LevelOf(int status, float temperature) => status < Moderate ? 3 : temperature > Hottest ? 0 : temperature > Hot ? 1 : 2;

    void ChangeRenderQuality(int level)
    {
        var now = Time.Now;
        if (now - lastQualityChangeTime < QualityChangeCooldown || level == lastQualityLevel && !RenderQuality.m_needRefresh
            || RenderQuality.Applied is not { } applied)
            return;
        if (level != stableQualityLevel)
        {
            stableQualityLevel = level;
            qualityStableStartTime = now;
            return;
        }
        if (now - qualityStableStartTime < QualityStableDuration)
            return;
        lastQualityLevel = level;
        lastQualityChangeTime = now;
        RenderQuality.m_needRefresh = false;
        if (level < 2 && now - lastLogTime > NotificationPeriod)
        {
            lastLogTime = now;
            MuiUtil.ShowNotification("#当前设备温度过高，已为您降低画质/帧率", true);
        }
        var (frames, shadows, isSmooth) = levels[level];
        Graphics.Quality = applied with { ShadowDistance = applied.ShadowDistance * shadows,
            SmoothEdges = applied.SmoothEdges && isSmooth };
        // 0 is no limit.
        var own = RenderQuality.m_currentFrameRate;
        GameLoop.Current.FrameLimit = frames == int.MaxValue ? own : own == 0 ? frames : Math.Min(own, frames);
    }
}
