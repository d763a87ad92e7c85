/*
 * Checks on collected frames that copies are culled by the camera's view and grouped into one draw
 * per level of detail, and that visibility queries follow the camera's place and state.
 */
using System.Numerics;
using Engine;
using Engine.Drawing;

namespace EngineTests;

public class MovingCopiesTests : PacketScene
{
    [Fact]
    public void Only_copies_in_view_are_drawn_each_in_its_level_of_detail()
    {
        camera.Object.Tag = "MainCamera";
        var copies = new SceneObject("copies").Add<MovingCopies>();
        copies.Levels = [new MeshLevel(box, 20), new MeshLevel(ball, 100)];
        // The copies at 5 and 10 are within 20 and use the box; the one at 50 is within 100 and
        // uses the ball. 150 is past the last level and -10 is behind the camera, so neither is
        // drawn.
        foreach (var z in new[] { 5, 10, 50, 150, -10 })
            copies.Add(new MovingCopy(Matrix4x4.CreateTranslation(0, 0, z), new Color32(1, 2, 3), new Color32(4, 5, 6)));

        var draws = Read();
        Assert.Equal([(box, 2), (ball, 1)], draws.Select(draw => (draw.Mesh!, draw.InstanceCount)).OrderByDescending(draw => draw.Item2));
        Assert.Equal(new Color32(1, 2, 3), packet.Colors[packet.Instances[draws[0].FirstInstance].FirstColor]);
        Assert.Equal(100, copies.Reach, 0.01f);

        copies.Clear();
        Assert.Empty(Read());
    }

    [Fact]
    public void The_camera_sees_things_in_front_of_it()
    {
        Assert.True(Sees(new Vector3(0, 0, 50)));
        Assert.False(Sees(new Vector3(0, 0, -50)), "A place behind the camera must not be visible.");
        camera.IsEnabled = false;
        Assert.False(Sees(new Vector3(0, 0, 50)), "Nothing is visible without a camera.");

        static bool Sees(Vector3 place)
        {
            Graphics.DrawFrame();
            return Graphics.Sees(Bounds.Around(place, Vector3.One));
        }
    }
}
