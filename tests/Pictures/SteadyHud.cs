using System.Diagnostics;
using Engine.Interface;
using PicturesTests.Walking;
using Veyra.Base.Authored;
using Veyra.Protocol;
using Xunit;

namespace PicturesTests;

public class SteadyHud
{
    /// <summary>The map turns and moves with the player without allocations.</summary>
    [Fact]
    public void The_hud_shows_the_servers_data_and_allocates_nothing()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(1280, 720);
        Course.Build();
        TestGround.Enter(content, new System.Numerics.Vector3(0, 0.02f, -8));
        for (var opening = PlayHud.Open(); !opening.IsCompleted;)
            Run("", 1 / 60d);
        Run("", 1);

        Assert.Equal("1,234", Find<MLabelPro>("txtpro-current").value);
        Assert.Equal(0.25f, Find<MArcProgress>("arcp-hp").value, 3);
        var map = Find<Element>("gp-map");
        var place = map.Style.Translate;
        Run("W D", 2);
        Assert.NotEqual(place, map.Style.Translate);

        MapManager.SetCustomDestination(new System.Numerics.Vector3(100, 0, 200));
        Run("W", 3);
        var frame = 0;
        var allocated = new long[60];
        Run("W", 1, () => allocated[frame++] = GC.GetAllocatedBytesForCurrentThread());
        // Some frames may allocate: the frame rate and the distance to the goal get a new text twice a second, and the route a new one
        // every few metres.
        var steady = allocated.Zip(allocated.Skip(1)).Count(static pair => pair.First == pair.Second);
        Assert.True(steady >= 53, "Frames that allocate, with their bytes: " + string.Join(", ", allocated.Zip(allocated.Skip(1))
            .Index().Where(static entry => entry.Item.First != entry.Item.Second)
            .Select(static entry => $"{entry.Index}: {entry.Item.Second - entry.Item.First}")));
        MeasureGoals();
    }

    /// <summary>
    /// Measures the goals of a mission: counts, clocks, bars and money. Unchanged lines allocate nothing, and clocks only their new text.
    /// </summary>
    static void MeasureGoals()
    {
        const int lines = 10, frames = 600;
        MissionUiShowType[] kinds =
            [MissionUiShowType.Fraction, MissionUiShowType.TextTime, MissionUiShowType.ProgressBarValue, MissionUiShowType.Money];
        var making = UIManager.CreateWidget<HudMissionTargetWidget>();
        while (!making.IsCompleted)
            Run("", 1 / 60d);
        var (block, now) = (making.Result!, DayTimeManager.GetServerTimeStamp());
        block.ShowUI([.. Enumerable.Range(0, lines).Select(number => new MissionUiPanelData
        {
            variableGuid = $"{number}", UiShowType = kinds[number % kinds.Length], TextContent = "#Mission_Pay", CfgIntValue = 100,
            DisplayPosition = block.HudPosition, VariableType = TriggerVariableType.IntList, IntList = [90_000], SentAt = now,
        })]);
        var (silent, start) = (0, Stopwatch.GetTimestamp());
        for (var i = 0; i < frames; i++)
        {
            DayTimeManager.ProcessNetData(null, now + i * 1000 / 60);
            var bytes = GC.GetAllocatedBytesForCurrentThread();
            block.Update(1 / 60f);
            silent += GC.GetAllocatedBytesForCurrentThread() == bytes ? 1 : 0;
        }
        var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds / frames;
        Console.WriteLine($"{lines} live lines of a mission take {time:0.0000} ms a frame.");
        Assert.InRange(time, 0, 0.1);
        // Clocks get a new text once a second.
        Assert.InRange(silent, frames - frames / 60 * 2, frames - 1);
    }

    static T Find<T>(string name) where T : Element => UIManager.RootView.Find<T>(name)!;

    static void Run(string keys, double seconds, System.Action? eachFrame = null) => TestGround.Hold(keys, seconds, () =>
    {
        Roots.Update();
        // Lets the sound output take the finished steps back for reuse.
        Engine.Sound.Sounds.Update(default, System.Numerics.Quaternion.Identity);
        eachFrame?.Invoke();
    });
}
