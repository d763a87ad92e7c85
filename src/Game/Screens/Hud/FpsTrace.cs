/*
 * Posts trace events about the frame rate, with the player's place, the ping and the quality
 * settings. Add stores samples in a history of limited length, which serves the dungeon averages
 * alone; the regular posts take the rate from FPSPingTool. Update notices a change of scene, runs
 * the interval and the dungeon clock, and calls Post when something is due.
 */
using System.Globalization;
using Engine;
using Veyra.Framework.Monitoring;
using Veyra.Gameplay.Manager;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.NetModule;
using Veyra.DeviceGrading;

namespace Veyra.Gameplay.Modules.UI;

/// Tells from time to time how smoothly the game runs where the player is, and of a dungeon its averages after half a
/// minute and after one.
public sealed class FpsTrace(Func<Vector3?> findPlayer)
{
    /// <summary>
    /// Limits samples, not seconds: 300 cover the 60-second window at up to five samples a second.
    /// </summary>
    const int MaxFpsHistoryCount = 300;

    /// In seconds.
    const float NormalInterval = 60, DungeonInterval = 10, UnevenStart = 10;

    static readonly int[] windows = [30, 60];

    readonly Queue<(double Time, float Fps)> _fpsHistory = new(MaxFpsHistoryCount);
    SceneTypeEnumProto _curSceneTypeEnumProto = SceneManager.UniverseType;
    float _curFpsTraceTime = Interval;
    double _enterDungeonTime;
    /// <summary>
    /// Index of the next window to tell. At the end of the array nothing is due, until ChangeScene
    /// sets it to 0 for a dungeon.
    /// </summary>
    int averagesTold = windows.Length;

    static float Interval => SceneManager.UniverseType == SceneTypeEnumProto.Dungeon ? DungeonInterval : NormalInterval;

    public void Add(float fps)
    {
        if (_fpsHistory.Count == MaxFpsHistoryCount)
            _fpsHistory.Dequeue();
        _fpsHistory.Enqueue((Time.UnscaledNow, fps));
    }

    public void Update(float deltaTime)
    {
        if (_curSceneTypeEnumProto != SceneManager.UniverseType)
            ChangeScene();
        // Negative for the first 10 seconds in a dungeon, because ChangeScene puts the entry time
        // ahead. Until then nothing is posted and the interval doesn't run.
        var inDungeon = Time.UnscaledNow - _enterDungeonTime;
        if (inDungeon < 0)
            return;
        if ((_curFpsTraceTime -= deltaTime) <= 0)
        {
            _curFpsTraceTime = Interval;
            Post();
        }
        // Entered at second 100, a dungeon counts from 110, so its averages go out at 140 and 170.
        if (averagesTold < windows.Length && inDungeon >= windows[averagesTold])
        {
            // The index moves on before the post, so a window is told at most once, even if Post
            // finds no player.
            var window = windows[averagesTold++];
            Post(($"AvgFPS{window}s", AverageOver(window).ToString("F1", CultureInfo.InvariantCulture)));
        }
    }

    void ChangeScene()
    {
        (_curSceneTypeEnumProto, _curFpsTraceTime) = (SceneManager.UniverseType, Interval);
        if (_curSceneTypeEnumProto != SceneTypeEnumProto.Dungeon)
            return;
        (_enterDungeonTime, averagesTold) = (Time.UnscaledNow + UnevenStart, 0);
    }

    float AverageOver(float seconds)
    {
        var (sum, count) = (0f, 0);
        // Older samples are passed over, and if none is left the average is 0 rather than a
        // division by zero.
        foreach (var (time, fps) in _fpsHistory)
            if (Time.UnscaledNow - time <= seconds)
                (sum, count) = (sum + fps, count + 1);
        return count == 0 ? 0 : sum / count;
    }

    void Post(params ReadOnlySpan<(string, string)> more)
    {
        // Without a player there is no place to tell, and the post is dropped. The interval has
        // started anew by then, so the next try comes a whole interval later.
        if (findPlayer() is not { } place)
            return;
        var attributes = new Dictionary<string, string>
        {
            ["SceneType"] = $"{_curSceneTypeEnumProto}",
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
