/*
 * Runs tweens on a clock that moves by hand, so the frame in which a value, a pause or an end
 * occurs is exactly known. Each test makes its own clock and loop before the tween manager and
 * then alternates between advancing the clock and stepping the loop. Nothing moves without both
 * calls.
 */
namespace GameTests;

public class TweenTests
{
    [Fact]
    public async Task A_tween_waits_runs_back_and_forth_and_ends_at_the_right_value()
    {
        var clock = new ManualClock();
        var loop = new GameLoop(clock);
        await Tween.CreateInstance();
        var values = new List<float>();
        var ends = new List<float>();
        // The exception from OnStart must not keep the tween from running on.
        var tween = Tween.CreateAndPlay(0f, 8f, 1).SetDelay(0.1f).SetRepeat(1, yoyo: true)
            .OnStart(_ => throw new InvalidOperationException())
            .OnUpdate(value => values.Add(value.Value)).OnEnd(value => ends.Add(value.Value));
        var waiting = tween.ToTask();
        for (var frame = 0; frame < 12; frame++)
        {
            clock.Advance(0.25);
            loop.Step();
        }
        // A quarter of a second moves the value by 8 * 0.25 = 2. The list starts at 2, so the rest
        // of the first frame after the 0.1 s delay isn't counted. The final 0 is reported twice.
        Assert.Equal([2, 4, 6, 8, 6, 4, 2, 0, 0], values);
        Assert.Equal([0], ends);
        Assert.True(tween.IsStop && waiting.IsCompleted);
    }
    [Fact]
    public async Task A_pause_keeps_the_remaining_delay_and_does_not_restart_a_stopped_tween()
    {
        var clock = new ManualClock();
        var loop = new GameLoop(clock);
        await Tween.CreateInstance();
        var tween = Tween.CreateAndPlay(0f, 1f, 0.2f).SetDelay(0.2f);
        // With 9 s to run, this one can't end by itself during the test.
        var stopped = Tween.CreateAndPlay(0f, 1f, 9);
        Step();
        tween.Pause();
        Step(5);
        Assert.True(tween.IsPaused);
        tween.Resume();
        // At most 0.18 s of the 0.2 s delay have now passed. If the five paused frames counted,
        // the tween would already be running.
        Step();
        Assert.True(tween.IsWaiting);
        stopped.Stop();
        stopped.Pause();
        stopped.Resume();
        Step(5);
        Assert.True(tween.ToTask().IsCompleted && stopped.IsStop);

        void Step(int count = 1)
        {
            for (var i = 0; i < count; i++)
            {
                clock.Advance(0.09);
                loop.Step();
            }
        }
    }
}
