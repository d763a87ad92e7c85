using System.Numerics;
using Engine.Drawing;
using Engine;

namespace EngineTests;

public class HorizonTests
{
    /// One long house of 10 m across the view, 40 m ahead, and beside it a car park of the same height that is open.
    [Fact]
    public void Houses_hide_what_lies_behind_and_below_their_roofs()
    {
        var map = new MapFromAbove(new Vector2(-256, -256), 512);
        map.AddHouse(new Vector2(-100, 40), new Vector2(200, 10), 0, 10);
        map.AddHouse(new Vector2(100, 40), new Vector2(200, 10), 0, 10, isOpen: true);
        var camera = new SceneObject("camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 2, 0);
        var horizon = new Horizon();
        for (var frame = 0; frame < 20; frame++)
            horizon.Look(map, camera);

        Assert.False(Sees(-30, 3, 80), "a car behind the house");
        Assert.True(Sees(-30, 40, 80), "a tower behind the house");
        Assert.True(Sees(-30, 3, 20), "a car before the house");
        Assert.True(Sees(-30, 10, 40), "the house itself");
        Assert.True(Sees(30, 3, 80), "a car behind the open car park");

        camera.Transform.Position = new Vector3(0, 60, 0);
        horizon.Look(map, camera);
        Assert.True(Sees(-30, 3, 80), "a car behind the house, from a roof");

        bool Sees(float x, float height, float z) => horizon.Sees(Bounds.Around(new Vector3(x, height / 2, z), new Vector3(4, height, 4)));
    }
}
