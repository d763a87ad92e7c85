/*
 * Checks three things about drawing: a collected frame can be drawn again, a render target keeps
 * its transparency and its upright picture, and instanced copies are counted as one draw call. The
 * constructor opens a small stage with a camera 30 m back, which each test fills with its own
 * objects. Stage.Step draws a frame, and the tests then read pixels or counters.
 */
using Xunit;

namespace PicturesTests;

public class Frames
{
    readonly Camera camera;

    public Frames()
    {
        Stage.Open(160, 90);
        camera = new SceneObject("camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -30);
    }

    [Fact]
    public void A_saved_frame_can_be_drawn_after_its_scene_has_changed()
    {
        var drawer = Stage.Drawer;
        var box = new SceneObject("box").Add<MeshRenderer>();
        box.Mesh = new Mesh(MeshBuilder.Box(Vector3.One * 12, Color32.Rgb(0xF0573F)));
        box.Palette = [Color32.Rgb(0x3F8F8C)];
        Stage.Step();
        // The packet must hold all that the drawing needs, since the box is destroyed before it is
        // drawn again.
        var packet = new FramePacket();
        Graphics.Collect(packet);
        drawer.Draw(packet);
        var before = drawer.Read();

        box.Object.DestroyNow();
        Stage.Step();
        // Shows that the picture without the box differs, so the equality below can't come from a
        // picture left over.
        Assert.NotEqual(before.Pixels, drawer.Read().Pixels);
        drawer.Draw(packet);
        Assert.Equal(before.Pixels, drawer.Read().Pixels);
    }

    /// <summary>Draws a red box on a blue one on a transparent background. Both fill the picture.</summary>
    [Fact]
    public void A_picture_with_transparent_background_is_upright()
    {
        var target = new RenderTarget(60, 40);
        camera.Target = target;
        camera.Clear = ClearFlags.Color;
        camera.Background = default;
        // A height of 40 units on 40 pixels makes a unit one pixel. The boxes cover columns 20 to
        // 40, the red one rows 4 to 20 and the blue one rows 20 to 36.
        camera.FlatHeight = 40;
        foreach (var (height, color) in new[] { (8, 0xFF0000), (-8, 0x0000FF) })
        {
            var box = new SceneObject("box").Add<MeshRenderer>();
            box.Mesh = new Mesh(MeshBuilder.Box(new Vector3(20, 16, 1), Color32.Rgb(color), SurfaceKind.Lamp));
            box.Transform.Position = new Vector3(0, height, 0);
        }
        Stage.Step();
        var picture = Graphics.Read(target);
        Assert.Equal((true, false, 255), ColorAt(30, 10));
        Assert.Equal((false, true, 255), ColorAt(30, 30));
        // Column 5 is beside the boxes, so the background's alpha of 0 must have been kept.
        Assert.Equal((false, false, 0), ColorAt(5, 20));

        (bool IsRed, bool IsBlue, int Alpha) ColorAt(int x, int y)
        {
            var pixel = picture.Pixels.AsSpan((y * picture.Width + x) * 4, 4);
            return (pixel[0] > 200, pixel[2] > 200, pixel[3]);
        }
    }

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 0)]
    public void Copies_share_a_draw_call_and_need_a_suitable_material(bool allowed, int draws)
    {
        var mesh = new Mesh(MeshBuilder.Box(Vector3.One, Color32.Rgb(0xF0573F)));
        var material = new Material("Standard") { Instancing = allowed };
        // A grid of 50 by 30 copies. The first is moved to z = -5000, far behind the camera, and
        // must be left out.
        var places = new Matrix4x4[1500];
        for (var i = 0; i < places.Length; i++)
            places[i] = Matrix4x4.CreateTranslation(i % 50 - 25, i / 50 - 15, i == 0 ? -5000 : 0);
        Stage.Step();
        // The counters of a step without copies are subtracted, so that only the copies count.
        var without = Graphics.Counters;
        Camera.BeginRendering += DrawCopies;
        Stage.Step();
        // The event is static, so a handler left on it would draw in later tests too.
        Camera.BeginRendering -= DrawCopies;

        Assert.Equal(draws, Graphics.Counters.Draws - without.Draws);
        // A box has 12 triangles, so 1499 visible copies make 17988. Without instancing both
        // differences are 0.
        Assert.Equal(draws * 12 * (places.Length - 1), Graphics.Counters.Triangles - without.Triangles);

        void DrawCopies(Camera current)
        {
            Assert.Same(camera, current);
            Graphics.DrawInstanced(mesh, 0, material, places);
        }
    }
}
