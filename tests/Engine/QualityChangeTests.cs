using Engine.Drawing;

namespace EngineTests;

public class QualityChangeTests
{
    static readonly Quality ultra = Quality.High with { ShadowMapSize = 4032 };

    /// <summary>
    /// A change of quality begins with the settings that need new shaders and memory. The shadow map follows, and the higher resolution
    /// comes last. If a step never ends, the next one begins after two seconds.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 6)]
    [InlineData(3, 0, 0, 9)]
    [InlineData(3, 6, 0, 12)]
    [InlineData(0, 0, 20, 21)]
    [InlineData(1000, 0, 0, 50)]
    public void Another_quality_is_applied_in_steps(int framesWithShaders, int framesForRoom, int framesForShadow, int expected)
    {
        var (change, counters, time) = (new QualityChange(), new FrameCounters { Compiled = 5 }, 100.0);
        Assert.Same(Quality.Low, change.Next(Quality.Low, counters, Quality.Low.ShadowMapSize, time));
        var first = change.Next(ultra, counters, Quality.Low.ShadowMapSize, time);
        Assert.Equal((ultra.ShadowTaps, Quality.Low.ShadowMapSize, Quality.Low.RenderScale),
            (first.ShadowTaps, first.ShadowMapSize, first.RenderScale));
        var frames = 1;
        for (var shown = first; shown != ultra; frames++)
        {
            time += 1 / 32.0;
            counters = counters with
            {
                Compiled = counters.Compiled + (frames <= framesWithShaders ? 1 : 0),
                MakesRoom = frames <= framesForRoom,
            };
            shown = change.Next(ultra, counters, frames < framesForShadow ? Quality.Low.ShadowMapSize : ultra.ShadowMapSize, time);
        }
        Assert.Equal(expected, frames);
        Assert.Equal(Quality.Low.RenderScale, change.Next(Quality.Low, counters, ultra.ShadowMapSize, time).RenderScale);
    }
}
