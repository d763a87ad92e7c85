/*
 * Measures what the race HUD costs in a frame, and checks that race clocks stop once the player
 * has arrived. Both tests build the course, enter it and open the HUD, and must fill
 * MissionManager.gameInfo with a team before they open the gameplay panel. After that they feed
 * lines to ShowMissionData and let time pass through Run, which calls Roots.Update while no key is
 * held. Wait is built on Run, so a task that needs frames to finish gets them.
 */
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
        // Racer 0 takes the player's own id, and the others get 101 to 107, so that one entry of
        // the ranking is the player.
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
        // One second for the panel to settle, so that its first layout doesn't count in the
        // measurement.
        Run(1);

        const int frames = 240;
        var (steady, last, began) = (0, GC.GetAllocatedBytesForCurrentThread(), 0L);
        var times = new List<double>(frames);
        for (var i = 0; i < frames; i++)
        {
            // The byte count is read again in each round, so what Run allocates at the end of the
            // round before isn't blamed on the HUD.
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
        // The median is printed and tested, as a few slow frames, such as those with a garbage
        // collection, would distort an average.
        Console.WriteLine($"The HUD of a race takes {times[frames / 2]:0.000} ms of a frame.");
        // At least 236 of the 240 frames must allocate nothing.
        Assert.True(steady >= frames - 4, $"{frames - steady} of {frames} frames allocate.");
        Assert.True(times[frames / 2] < 0.2, $"The HUD takes {times[frames / 2]} ms.");
    }

    /// <summary>
    /// The player has arrived, and the server tells the states of all clocks again when the next one does. Neither the player's time nor
    /// the countdown to the best time may move.
    /// </summary>
    [Fact]
    public void The_clocks_of_whoever_has_arrived_stand_still()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(1280, 720);
        Course.Build();
        TestGround.Enter(content, new System.Numerics.Vector3(0, 0.02f, -8));
        Wait(PlayHud.Open());
        var team = new GameTeamProto();
        team.PlayerList.Add(new GamePlayerProto { Name = "Racer", EntityId = PlayHud.Self });
        MissionManager.gameInfo.UpdateData(1, new PBList<GameTeamProto> { team });
        Wait(UIManager.Open<GameplayHudPanel>());
        UIManager.TryGetPanel<GameplayHudPanel>(PanelEnum.GameplayHud, out var hud);
        Tell(clock: 1, toBeat: 65_000);
        Run(1);
        var driving = Read();
        Run(1.5);
        // While the player drives, both clocks must have changed after 1.5 seconds. Otherwise the
        // comparison at the end would prove nothing.
        Assert.All(driving.Zip(Read()), static clock => Assert.NotEqual(clock.First, clock.Second));
        Tell(clock: 2, toBeat: -62_000);
        var arrived = Read();
        // Index 1 is the line "par", told second. Its -62,000 ms appear as 62 seconds without a
        // sign.
        Assert.Equal("01:02", arrived[1]);
        Run(1.5);
        // Tells the same states a second time, as a late message would, after time has passed.
        Tell(clock: 2, toBeat: -62_000);
        Run(0.1);
        Assert.Equal(arrived, Read());

        void Tell(int clock, int toBeat) => hud!.ShowMissionData(
        [
            Line("clock", MissionUiShowType.RaceTimeToggle, clock), Line("par", MissionUiShowType.TextTime, toBeat),
        ]);

        static MissionUiPanelData Line(string name, MissionUiShowType how, int value)
        {
            var line = new MissionUiPanelData { UiShowType = how, TextContent = name };
            line.UpdateVariable(new TriggerVariable
            {
                VariableGuid = name, VariableType = TriggerVariableType.IntList,
                VariableValue = new TriggerVariableValue { IntList = { value } },
            });
            return line;
        }

        static string[] Read() => [.. UIManager.RootView.Walk().OfType<MLabelPro>().Where(static label => label.Name == "txtpro-amount")
            .Select(static label => label.value)];
    }

    static void Wait(Task task)
    {
        while (!task.IsCompleted)
            Run(1 / 60d);
        // Throws the exception of a failed task here, so that the test fails at its cause.
        task.GetAwaiter().GetResult();
    }

    static void Run(double seconds) => TestGround.Hold("", seconds, Roots.Update);
}
