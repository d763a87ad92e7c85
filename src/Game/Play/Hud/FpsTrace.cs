/*
 * Collects frame rate samples and posts them as "FPS" events. Add stores timed samples, and
 * Update, which must run regularly, drives the rest: it notices a change of scene, waits out the
 * uneven start of a match, counts down to the next regular report and posts each average once its
 * window has passed. The regular report sends the current FPSPingTool value, while the averages
 * come from the stored samples.
 */
using System.Globalization;
using Veyra.Play.Start.Update;
using Veyra.Protocol;

namespace Veyra.Play.Hud;

/// <summary>
/// Reports the frame rate to the statistics at regular intervals. In a match it also reports the averages over the first half minute and
/// the first minute.
/// </summary>
public sealed class FpsTrace(Func<Vector3?> findPlayer)
{
    const int MaxFpsHistoryCount = 300;

    /// <summary>Seconds between two reports in the city.</summary>
    const float NormalInterval = 60;

    /// <summary>Seconds between two reports in a match.</summary>
    const float DungeonInterval = 10;

    /// <summary>Seconds at the start of a match that aren't measured, because the frame rate is uneven then.</summary>
    const float UnevenStart = 10;

    /// <summary>
    /// Seconds counted from the end of the uneven start, in ascending order, because averagesTold
    /// walks through them one by one.
    /// </summary>
    static readonly int[] windows = [30, 60];

    readonly Queue<(double Time, float Fps)> fpsHistory = new(MaxFpsHistoryCount);
    SceneTypeEnumProto curSceneTypeEnumProto = SceneManager.UniverseType;
    float curFpsTraceTime = Interval;
    double enterDungeonTime;
    /// <summary>
    /// Index of the next window to report. Starting at the end means that no average is due until
    /// ChangeScene sets it to 0 for a match.
    /// </summary>
    int averagesTold = windows.Length;

    static float Interval => SceneManager.UniverseType == SceneTypeEnumProto.Dungeon ? DungeonInterval : NormalInterval;

    public void Add(float fps)
    {
        // Drops the oldest sample at the limit, so an average covers at most the newest 300
        // samples.
        if (fpsHistory.Count == MaxFpsHistoryCount)
            fpsHistory.Dequeue();
        fpsHistory.Enqueue((Time.UnscaledNow, fps));
    }

    public void Update(float deltaTime)
    {
        if (curSceneTypeEnumProto != SceneManager.UniverseType)
            ChangeScene();
        // Negative during the first 10 seconds of a match, because enterDungeonTime then lies in
        // the future. The return also holds the countdown, so the first regular report comes about
        // 20 seconds after entry.
        var inDungeon = Time.UnscaledNow - enterDungeonTime;
        if (inDungeon < 0)
            return;
        if ((curFpsTraceTime -= deltaTime) <= 0)
        {
            curFpsTraceTime = Interval;
            Post();
        }
        // For a match entered at 100, enterDungeonTime is 110. The averages fall due at 140 and
        // 170, and their windows of 30 and 60 seconds both reach back to 110.
        if (averagesTold < windows.Length && inDungeon >= windows[averagesTold])
        {
            var window = windows[averagesTold++];
            Post(($"AvgFPS{window}s", AverageOver(window).ToString("F1", CultureInfo.InvariantCulture)));
        }
    }

    void ChangeScene()
    {
        curSceneTypeEnumProto = SceneManager.UniverseType;
        curFpsTraceTime = Interval;
        if (curSceneTypeEnumProto != SceneTypeEnumProto.Dungeon)
            return;
        enterDungeonTime = Time.UnscaledNow + UnevenStart;
        averagesTold = 0;
    }

    float AverageOver(float seconds)
    {
        var sum = 0f;
        var count = 0;
        foreach (var (time, fps) in fpsHistory)
            if (Time.UnscaledNow - time <= seconds)
            {
                sum = sum + fps;
                count = count + 1;
            }
        return count == 0 ? 0 : sum / count;
    }

    void Post(params ReadOnlySpan<(string, string)> more)
    {
        // Without a player position nothing is sent. The callers have already moved on by then, so
        // that report is skipped, not postponed.
        if (findPlayer() is not { } place)
            return;
        var attributes = new Dictionary<string, string>
        {
            ["SceneType"] = $"{curSceneTypeEnumProto}",
            ["FPS"] = $"{FPSPingTool.FPS:F0}",
            ["sceneId"] = $"{SceneManager.MainSceneCfgId}",
            ["position"] = string.Create(CultureInfo.InvariantCulture, $"({place.X:F2}, {place.Y:F2}, {place.Z:F2})"),
            ["ping(ms)"] = $"{FPSPingTool.Ping}",
            ["Quality"] = $"{DeviceQualitySettings.presetQuality}",
            ["presetQuality"] = $"{(PresetQuality)DeviceGradingManager.deviceGrade}",
        };
        foreach (var (key, value) in more)
            attributes[key] = value;
        Trace.PostEvent("FPS", $"{DayTimeManager.GetServerTimeSeconds()}", attributes);
    }
}
