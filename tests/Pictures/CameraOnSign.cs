/*
 * Builds a scene that brings several ways of drawing into one picture. A second camera renders
 * into a target whose texture the sign shows, an additional pass draws only the ball's layer after
 * the scene, and two quads with a painted texture go to the interface.
 */
namespace PicturesTests;

/// <summary>A sign with the picture of a second camera, a layer with outlines, and an interface painted over everything.</summary>
public class CameraOnSign : PictureTest
{
    const int OutlinedLayer = 9;

    protected override void Build()
    {
        ShowGround();
        var box = Show(MeshBuilder.Box(Vector3.One, Color32.Rgb(0xF0573F)), new Vector3(-1, 0.5f, 0));
        var ball = Show(new MeshBuilder().AddBall(default, new Vector3(0.6f), Color32.Rgb(0x3F8F8C), new Surface(SurfaceKind.Paint))
            .ToMesh(), new Vector3(-2.6f, 0.6f, 0));
        ball.Object.Layer = OutlinedLayer;
        // Layers is a bit mask: 1 << 9 selects layer 9 alone, so the box and the ground stay out
        // of this pass.
        Graphics.Passes.Add(new DrawPass(FramePoint.AfterScene, new Material("Plain") { Blend = Blend.Alpha })
            { Layers = 1 << OutlinedLayer });

        var second = new SceneObject("second").Add<Camera>();
        second.Transform.Position = new Vector3(-3, 1.5f, -3);
        second.Transform.LookAt(box.Transform.Position);
        second.Order = -1;
        // 400 to 240 is the same ratio as the sign's 2.5 to 1.5, so the picture isn't stretched.
        second.Target = new RenderTarget(400, 240);
        var sign = new SceneObject("sign").Add<Sprite>();
        sign.Transform.SetPose(new Vector3(1.5f, 1.3f, 0), Angles.ToRotation(new Vector3(0, -20, 0)));
        sign.Size = new Vector2(2.5f, 1.5f);
        sign.Texture = second.Target.Texture;

        var panel = new Texture(100, 50);
        Span<byte> pixels = new byte[100 * 50 * 4];
        // Red grows with the row, from 0 in row 0 to 196 in row 49, which shows which way up the
        // texture is.
        for (var i = 0; i < 100 * 50; i++)
            (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2], pixels[i * 4 + 3]) = ((byte)(i / 100 * 4), 40, 60, 220);
        panel.Write(0, 0, 100, 50, pixels);
        // Scaled first, then moved: the quad covers (40, 30) to (340, 180).
        Graphics.Interface.Add(
            new InterfaceQuad(panel, new Vector4(0, 0, 100, 50), Matrix3x2.CreateScale(3) * Matrix3x2.CreateTranslation(40, 30), 0.9f));
        // Rotated before it is moved, so it turns about its own corner and not about that of the
        // screen.
        Graphics.Interface.Add(new InterfaceQuad(panel, new Vector4(0, 0, 100, 50),
            Matrix3x2.CreateRotation(0.2f) * Matrix3x2.CreateTranslation(1000, 600), 1, new Vector4(1000, 600, 1070, 720)));
    }
}
