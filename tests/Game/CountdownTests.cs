/*
 * Tests second-by-second countdowns and the server clock with a hand-driven clock, so that each
 * report falls into a known step.
 */
using Veyra.Protocol;

namespace GameTests;

public class CountdownTests
{
    [Fact]
    public async Task Countdowns_report_every_second_and_nothing_after_they_are_cancelled()
    {
        var clock = new ManualClock();
        var loop = new GameLoop(clock);
        await TimeManager.CreateInstance();
        var told = new List<string>();
        var ended = TimeManager.StartCountdown(2, left => told.Add($"b{left}"), () => told.Add("b done"));
        TimeManager.StartCountdown(3, left =>
        {
            told.Add($"a{left}");
            if (left == 2)
                Assert.True(TimeManager.CancelCountdown(ended));
        }, () => told.Add("a done"));
        // Its first report throws. The others must run on regardless, and "broken" must never be
        // told.
        TimeManager.StartCountdown(1, static _ => throw new InvalidOperationException(), () => told.Add("broken"));
        TimeManager.StartCountdownByEndTime(0, left => told.Add($"past {left}"), () => told.Add("past done"));
        Assert.Equal(["b2", "a3", "past 0", "past done"], told);
        told.Clear();
        for (var quarter = 1; quarter <= 13; quarter++)
        {
            clock.Advance(0.25);
            loop.Step();
            if (quarter % 4 == 0)
                told.Add($"{quarter / 4} s");
        }
        // At 1 s the callback of a cancels b, and "b1" is missing although it was due in the same
        // step. The 13th quarter shows that nothing follows the end.
        Assert.Equal(["a2", "1 s", "a1", "2 s", "a0", "a done", "3 s"], told);
        Assert.False(TimeManager.CancelCountdown(ended));
    }

    /// <summary>The connection is frozen for some seconds. Afterwards all delayed messages arrive in the same frame.</summary>
    [Fact]
    public async Task The_clock_of_a_mission_is_right_after_a_frozen_connection()
    {
        var clock = new ManualClock();
        var loop = new GameLoop(clock);
        await DayTimeManager.CreateInstance();
        DayTimeManager.ProcessNetData(null, 50_000);
        clock.Advance(6);
        loop.Step();
        DayTimeManager.ProcessNetData(null, 51_000);
        var line = new MissionUiPanelData();
        line.UpdateVariable(new TriggerVariable { VariableType = TriggerVariableType.Int, VariableValue = new() { IntValue = 20_000 } });
        // The 20 s count from the message before them, so they end at 51 000 + 20 000 = 71 000. At
        // 56 000 that leaves 15 000; counting from the local clock, already 6 s ahead, would leave
        // 20 000.
        DayTimeManager.ProcessNetData(null, 56_000);
        Assert.Equal(15_000, line.EndsAt - DayTimeManager.GetServerTimeStamp());
    }
}
