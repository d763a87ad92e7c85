using System.Numerics;
using Engine.Drawing;

namespace EngineTests;

/// Alone in its process, since the map remembers what it held.
public class SunShadowTests : PacketScene
{
    /// How many things are drawn into the sun's map in each frame: those that stand still, and those that move.
    [Fact]
    public void Still_shadows_are_drawn_only_when_the_view_has_moved_on()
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

    (int Still, int Moving) Shadows()
    {
        Read();
        return (Count(packet.Shadow.Still), Count(packet.Shadow.Moving));

        int Count(Range range) => packet.Draws.ToArray()[range].Sum(draw => draw.InstanceCount);
    }
}
