using Engine.Drawing;

namespace EngineTests;

public class QualityChangeTests
{
    static readonly Quality ultra = Quality.High with { ShadowMapSize = 4032 };

    /// New shaders come first, the many pixels last; shaders that never end hold up nothing for longer than two seconds.
    [Theory]
    [InlineData(0, 6)]
    [InlineData(3, 9)]
    [InlineData(1000, 50)]
    public void Another_quality_comes_in_steps(int framesWithShaders, int expected)
    {
        var (change, compiled, time) = (new QualityChange(), 5, 100.0);
        Assert.Same(Quality.Low, change.Next(Quality.Low, compiled, time));
        var first = change.Next(ultra, compiled, time);
        Assert.Equal((ultra.ShadowTaps, Quality.Low.ShadowMapSize, Quality.Low.RenderScale),
            (first.ShadowTaps, first.ShadowMapSize, first.RenderScale));
        var frames = 1;
        for (var shown = first; shown != ultra; frames++)
        {
            time += 1 / 32.0;
            compiled += frames <= framesWithShaders ? 1 : 0;
            shown = change.Next(ultra, compiled, time);
        }
        Assert.Equal(expected, frames);
        Assert.Equal(Quality.Low.RenderScale, change.Next(Quality.Low, compiled, time).RenderScale);
    }
}
