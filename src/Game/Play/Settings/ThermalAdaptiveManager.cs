using Engine.Drawing;

namespace Veyra.Play.Settings;

/// <summary>
/// Reduces the graphics quality and the frame rate of a hot device until it has cooled down. Changes only after a temperature level has
/// lasted for a while, so that the picture doesn't keep changing.
/// </summary>
public sealed class ThermalAdaptiveManager(IThermalReadings readings)
{
    /// <summary>Seconds between two readings of the device's temperature.</summary>
    const float CheckPeriod = 5;

    /// <summary>Seconds between two changes of the quality.</summary>
    const float QualityChangeCooldown = 10;

    /// <summary>Seconds for which a level must last before it takes effect.</summary>
    const float QualityStableDuration = 15;

    /// <summary>Seconds between two notifications to the player.</summary>
    const float NotificationPeriod = 100;

    /// <summary>Temperature in degrees Celsius above which the device counts as hot.</summary>
    const float Hot = 40;

    /// <summary>Temperature in degrees Celsius above which the device is at the hottest level.</summary>
    const float Hottest = 44;

    /// <summary>Thermal status from which the system reports a problem.</summary>
    const int Moderate = 2;

    /// <summary>
    /// Settings for each level, the hottest first: the limit in frames per second, a factor for the shadows' distance, and whether edges
    /// may be smoothed.
    /// </summary>
    static readonly (int Frames, float Shadows, bool IsSmooth)[] levels =
        [(30, 0.1f, false), (30, 0.3f, true), (60, 1, true), (int.MaxValue, 1, true)];

    double lastCheckTime, lastQualityChangeTime, qualityStableStartTime, lastLogTime;
    int lastQualityLevel, stableQualityLevel;

    /// <summary>Called once per frame.</summary>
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
        // A limit of 0 means no limit.
        var own = RenderQuality.m_currentFrameRate;
        GameLoop.Current.FrameLimit = frames == int.MaxValue ? own : own == 0 ? frames : Math.Min(own, frames);
    }
}
