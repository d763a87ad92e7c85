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
        Assert.Equal(["a2", "1 s", "a1", "2 s", "a0", "a done", "3 s"], told);
        Assert.False(TimeManager.CancelCountdown(ended));
    }
}
