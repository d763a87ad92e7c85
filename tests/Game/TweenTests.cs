using Engine;
using Veyra.Framework.Core;
using Veyra.Framework.Lib;

namespace GameTests;

public class TweenTests
{
    [Fact]
    public async Task A_tween_waits_runs_to_and_fro_and_ends_where_it_should()
    {
        var clock = new ManualClock();
        var loop = new GameLoop(clock);
        await Tween.CreateInstance();
        var values = new List<float>();
        var ends = new List<float>();
        var tween = Tween.CreateAndPlay(0f, 8f, 1).SetDelay(0.1f).SetRepeat(1, yoyo: true)
            .OnStart(_ => throw new InvalidOperationException())
            .OnUpdate(value => values.Add(value.Value)).OnEnd(value => ends.Add(value.Value));
        var waiting = tween.ToTask();
        for (var frame = 0; frame < 12; frame++)
        {
            clock.Advance(0.25);
            loop.Step();
        }
        Assert.Equal([2, 4, 6, 8, 6, 4, 2, 0, 0], values);
        Assert.Equal([0], ends);
        Assert.True(tween.IsStop && waiting.IsCompleted);
    }
}
