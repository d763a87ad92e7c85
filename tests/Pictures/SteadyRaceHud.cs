using System.Diagnostics;
using Engine.Interface;
using PicturesTests.Walking;
using Veyra.Play.Matches;
using Veyra.Protocol;
using Xunit;

namespace PicturesTests;

public class SteadyRaceHud
{
    /// <summary>Eight players race, and nobody overtakes.</summary>
    [Fact]
    public void The_hud_of_a_race_costs_almost_nothing_while_no_number_changes()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(1280, 720);
        Course.Build();
        TestGround.Enter(content, new System.Numerics.Vector3(0, 0.02f, -8));
        Wait(PlayHud.Open());
        Wait(UIManager.Close(PanelEnum.HudDefault));
        var team = new GameTeamProto();
        for (var i = 0; i < 8; i++)
            team.PlayerList.Add(new GamePlayerProto { Name = $"Racer {i}", EntityId = i == 0 ? PlayHud.Self : 100 + (ulong)i });
        MissionManager.gameInfo.UpdateData(1, new PBList<GameTeamProto> { team });
        Wait(UIManager.Open<GameplayHudPanel>());
        UIManager.TryGetPanel<GameplayHudPanel>(PanelEnum.GameplayHud, out var found);
        var hud = found!;
        hud.ShowMissionData([new MissionUiPanelData
        {
            variableGuid = "rank", UiShowType = MissionUiShowType.RacePlayerRank, IntList = [3, 1, 2, 4, 5, 6, 7, 8],
            VariableType = TriggerVariableType.IntList,
        }]);
        Run(1);

        const int frames = 240;
        var (steady, last, began) = (0, GC.GetAllocatedBytesForCurrentThread(), 0L);
        var times = new List<double>(frames);
        for (var i = 0; i < frames; i++)
        {
            last = GC.GetAllocatedBytesForCurrentThread();
            began = Stopwatch.GetTimestamp();
            hud.Update(1 / 60f);
            var time = Stopwatch.GetElapsedTime(began);
            if (GC.GetAllocatedBytesForCurrentThread() == last)
                steady++;
            times.Add(time.TotalMilliseconds);
            Run(1 / 60d);
        }
        times.Sort();
        Console.WriteLine($"The HUD of a race takes {times[frames / 2]:0.000} ms of a frame.");
        Assert.True(steady >= frames - 4, $"{frames - steady} of {frames} frames allocate.");
        Assert.True(times[frames / 2] < 0.2, $"The HUD takes {times[frames / 2]} ms.");
    }

    static void Wait(Task task)
    {
        while (!task.IsCompleted)
            Run(1 / 60d);
        task.GetAwaiter().GetResult();
    }

    static void Run(double seconds) => TestGround.Hold("", seconds, Roots.Update);
}
