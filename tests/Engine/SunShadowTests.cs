using System.Numerics;
using Engine.Drawing;

namespace EngineTests;

/// <summary>Runs in a process of its own, because the shadow map remembers its contents.</summary>
public class SunShadowTests : PacketScene
{
    /// <summary>Shadows() returns how many standing and how many moving things are drawn into the sun's shadow map in a frame.</summary>
    [Fact]
    public void Shadows_of_standing_things_are_redrawn_only_after_the_view_has_moved()
    {
        for (var i = 0; i < 8; i++)
            Show(i % 2 == 0 ? box : ball).Transform.Position = new Vector3(i, 0, 20);
        Assert.Equal((8, 0), Shadows());
        Assert.Equal((0, 0), Shadows());

        camera.Transform.Position = new Vector3(0, 0, 11);
        Assert.Equal([(2, 0), (2, 0), (2, 0), (2, 0), (0, 0)], Enumerable.Range(0, 5).Select(_ => Shadows()).ToArray());

        var mover = Show(box);
        mover.Transform.Position = new Vector3(0, 0, 15);
        Shadows();
        mover.Transform.Position += Vector3.UnitX;
        Assert.Equal((0, 1), Shadows());
    }

    /// <summary>The moon replaces the sun so gently that its first shadows may appear late.</summary>
    [Fact]
    public void Only_strong_light_gets_all_its_shadows_in_one_frame()
    {
        var (usual, light) = (Graphics.Daylight, Daylight.Noon);
        for (var i = 0; i < 8; i++)
            Show(i % 2 == 0 ? box : ball).Transform.Position = new Vector3(i, 0, 20);
        foreach (var (strength, expected) in ((float, int[])[])[(0.001f, [0, 2, 2, 2, 2, 0]), (1, [0, 8, 0, 0, 0, 0])])
            Assert.Equal(expected, Enumerable.Range(0, 6).Select(frame =>
            {
                Graphics.Daylight = light with { Sun = light.Sun * (frame == 0 ? 0 : strength) };
                var (still, moving) = Shadows();
                Assert.Equal(0, moving);
                return still;
            }));
        Graphics.Daylight = light with { Sun = default };
        Read();
        Graphics.Daylight = usual;
    }

    (int Still, int Moving) Shadows()
    {
        Read();
        return (Count(packet.Shadow.Still), Count(packet.Shadow.Moving));

        int Count(Range range) => packet.Draws.ToArray()[range].Sum(draw => draw.InstanceCount);
    }
}
