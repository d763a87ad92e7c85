/*
 * Tests a camera at (10, 2, 0) that looks along the x axis onto a screen of 800 by 400, both from
 * world to screen and back.
 */
using System.Numerics;
using Engine.Drawing;
using Engine;

namespace EngineTests;

public class CameraTests
{
    readonly Camera camera = new SceneObject("camera").Add<Camera>();

    public CameraTests()
    {
        Graphics.DrawWith(new NullDrawer { ScreenSize = new Vector2(800, 400) });
        camera.Transform.SetPose(new Vector3(10, 2, 0), Angles.ToRotation(new Vector3(0, 90, 0)));
        camera.FieldOfView = 90;
    }

    /// <summary>
    /// At distance 10 the view reaches 10 up and 20 sideways. A point 10 to the side is thus
    /// halfway to the edge: 400 + 200 = 600.
    /// </summary>
    [Theory]
    [InlineData(20, 2, 0, 400, 200, 10)]
    [InlineData(20, 12, 0, 400, 400, 10)]
    [InlineData(20, 2, -10, 600, 200, 10)]
    [InlineData(0, 2, 0, 400, 200, -10)]
    public void Points_are_projected_to_the_right_place_of_the_screen(float x, float y, float z, float right, float up, float ahead)
    {
        var screen = camera.WorldToScreen(new Vector3(x, y, z));
        Assert.Equal(0, Vector3.Distance(new Vector3(right, up, ahead), screen), 2);
        // Points behind the camera have no way back from the screen.
        if (ahead <= 0)
            return;
        Assert.Equal(0, Vector3.Distance(new Vector3(x, y, z), camera.ScreenToWorld(new Vector2(right, up), ahead)), 2);
        var ray = camera.ScreenToRay(new Vector2(right, up));
        Assert.Equal(0, Vector3.Distance(new Vector3(x, y, z), ray.At(Vector3.Distance(ray.Origin, new Vector3(x, y, z)))), 2);
    }

    /// <summary>
    /// The boxes reach 0.99 from their centre. At height 14.2 the lowest edge is 11.21 above the
    /// camera, but the view reaches only 10.99 there.
    /// </summary>
    [Theory]
    [InlineData(20, 2, 0, true)]
    [InlineData(5, 2, 0, false)]
    [InlineData(20, 14.2f, 0, false)]
    [InlineData(20, 13.5f, 0, true)]
    [InlineData(20, 2, 24, false)]
    [InlineData(4000, 2, 0, false)]
    public void A_box_is_visible_when_it_touches_the_view(float x, float y, float z, bool isSeen) =>
        Assert.Equal(isSeen, camera.Frustum.Sees(Bounds.Around(new Vector3(x, y, z), Vector3.One * 1.98f)));
}
