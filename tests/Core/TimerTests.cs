/*
 * Tests the timers that count frames, those that use game time, and the timer wheel. Time stands
 * still unless a test moves Time.Now, and timers run only inside Update, so the results don't
 * depend on the speed of the machine. Tick moves the time, updates once and returns what was
 * called.
 */
namespace CoreTests;

public class TimerTests
{
    readonly MainTimer timer = new();
    readonly List<string> calls = [];

    /// <summary>
    /// Time.Now is static and would otherwise keep the value of the test before.
    /// </summary>
    public TimerTests() => Time.Now = 0;

    [Fact]
    public void Frame_timers_run_in_order_and_a_failing_one_does_not_stop_others()
    {
        uint loop = 0;
        // The action reads the variable when it runs, in the first tick, and by then it holds the
        // number of the timer.
        loop = timer.FrameLoop(() => { calls.Add("once loop"); timer.Remove(loop); });
        timer.FrameLoop(() => { calls.Add("bad"); throw new InvalidOperationException(); });
        timer.FrameLoop(() => calls.Add("loop"));
        timer.NextFrame(() => { calls.Add("next"); timer.NextFrame(() => calls.Add("after next")); });
        timer.FrameTicker(2, call => calls.Add($"ticker {call}"));
        // A ticker with no calls to make is not created, and 0 stands for "no timer".
        Assert.Equal(0u, timer.FrameTicker(0, _ => { }));
        Assert.Equal(["next", "once loop", "bad", "loop", "ticker 0"], Tick(0.1));
        Assert.Equal(["after next", "bad", "loop", "ticker 1"], Tick(0.1));
        // The ticker ended after its two calls, while the failing loop stays in the list and is
        // called again.
        Assert.Equal(["bad", "loop"], Tick(0.1));
    }

    [Fact]
    public void Timers_use_game_time()
    {
        timer.After(1, () => calls.Add("second"));
        // A timer with no delay, set inside a callback, still runs in the same update.
        timer.After(0.5f, () => { calls.Add("first"); timer.After(0, () => calls.Add("at once")); });
        timer.Remove(timer.After(0.5f, () => calls.Add("removed")));
        timer.TimeLoop(0.4f, () => calls.Add("loop"));
        Assert.Equal(["loop"], Tick(0.45));
        Assert.Equal(["first", "at once"], Tick(0.1));
        // The time is now 1.05, past the due time of "second". The loop, called at 0.45, was not
        // yet due again at 0.55.
        Assert.Equal(["second", "loop"], Tick(0.5));
    }

    /// <summary>Tests due times in seconds on a timer wheel that ticks 20 times a second.</summary>
    [Theory]
    [InlineData(2.56, 0, 1)]
    [InlineData(700, 0, 1)]
    [InlineData(0.2, 1, 3)]
    [InlineData(0.02, 0.02, 5)]
    [InlineData(0, 0, 1)]
    public void The_timer_wheel_is_never_early_and_does_not_drift(double first, double period, int times)
    {
        var wheel = new TimeWheel();
        var fired = new List<double>();
        wheel.TimeLoopWithTriggerTimesWithFirstDuetime((float)first, (float)period, times, () => fired.Add(Time.Now));
        // If removing failed, this timer would add -1 and break the expected count.
        wheel.Remove(wheel.After((float)first, () => fired.Add(-1)));
        // Nothing may fire before the time has moved, not even a timer due after 0 seconds.
        wheel.Update();
        Assert.Empty(fired);
        for (var frame = 0; frame < 20 * (first + times * period + 1); frame++)
        {
            Time.Now += 0.05;
            wheel.Update();
        }
        Assert.Equal(times, fired.Count);
        // Compares with the planned time, not with the call before, so small delays can't add up
        // unnoticed. For 0.2, 1 and 3 the plan is 0.2, 1.2 and 2.2. With a period of 0.02, several
        // calls must share one update.
        for (var i = 0; i < times; i++)
            Assert.InRange(fired[i] - (first + i * period), 0, 0.071);
    }

    List<string> Tick(double seconds)
    {
        calls.Clear();
        Time.Now += seconds;
        timer.Update();
        // Returns a copy, since the next Tick clears the shared list.
        return [.. calls];
    }
}
