/*
 * Feeds FpsTrace an invented frame rate on a manual clock, first in the city and then in a
 * dungeon, and reads the log file back to check which lines were written in which order. The log
 * and the scene type are set up before the trace is made.
 */
using System.Text.RegularExpressions;
using Veyra.Protocol;

namespace GameTests;

public sealed class FpsTraceTests
{
    readonly ManualClock clock = new();
    readonly FpsTrace trace;
    readonly GameLoop loop;

    public FpsTraceTests()
    {
        loop = new GameLoop(clock);
        DataFolder.Path = Directory.CreateTempSubdirectory().FullName;
        MLog.Init(true, Core.Logging.LogLevel.Info);
        ManagerCenter.CreateInstance();
        SceneManager.CreateInstance().Forget();
        SceneManager.SwitchUniverseType(SceneTypeEnumProto.City);
        trace = new FpsTrace(static () => System.Numerics.Vector3.Zero);
    }

    [Fact]
    public void The_frame_rate_is_logged_each_minute_and_its_averages_once_in_a_match()
    {
        Run(59, 60);
        MLog.Info?.Log(LogModule.UI + "a minute");
        // 59 + 62 = 121 seconds pass the marks at 60 and 120, hence two lines before the dungeon.
        Run(62, 60);
        MLog.Info?.Log(LogModule.UI + "a dungeon");
        // The first ten seconds in a match aren't counted.
        SceneManager.SwitchUniverseType(SceneTypeEnumProto.Dungeon);
        Run(9, 1);
        Run(41, 30);
        Run(30, 60);

        MLog.Destroy();
        var log = File.ReadAllText(Directory.GetFiles(Path.Combine(DataFolder.Path, "Log")).Single());
        var told = Regex.Matches(log, "a minute|a dungeon|Trace: FPS|Avg.*").Select(static match => match.Value.TrimEnd());
        // The 9 slow seconds fall into the ten that are skipped, so the first average is exactly
        // 30. For the second, 80 samples of 30 and 41 of 60 give 4860 / 121 = 40.2.
        Assert.Equal("a minute, Trace: FPS, Trace: FPS, a dungeon, Trace: FPS, Trace: FPS, Trace: FPS, Trace: FPS, AvgFPS30s: 30.0, "
            + "Trace: FPS, Trace: FPS, Trace: FPS, Trace: FPS, AvgFPS60s: 40.2, Trace: FPS", string.Join(", ", told));
    }

    void Run(int seconds, float fps)
    {
        for (var step = 0; step < seconds * 10; step++)
        {
            clock.Advance(0.1);
            loop.Step();
            if (step % 5 == 0)
                trace.Add(fps);
            trace.Update(0.1f);
        }
    }
}
