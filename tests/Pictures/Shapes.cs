/*
 * Shows a turned box, a row of balls in the different surface kinds, and three panes of glass.
 */
namespace PicturesTests;

public class Shapes : PictureTest
{
    protected override void Build()
    {
        ShowGround();
        Show(MeshBuilder.Box(Vector3.One, Color32.Rgb(0xF0573F)), new Vector3(-1.5f, 0.5f, 0)).Transform.Turn(0, 30, 0);
        for (var kind = SurfaceKind.Matte; kind <= SurfaceKind.Skin; kind++)
            Show(new MeshBuilder().AddBall(default, new Vector3(0.4f), Color32.Rgb(0x2F6F8F), new Surface(kind)).ToMesh(),
                new Vector3((int)kind - 3, 0.4f, -1.6f));
        // The panes are 0.8 wide but stand 0.5 apart, so neighbours overlap by 0.3 at different
        // depths.
        for (var i = 0; i < 3; i++)
            Show(MeshBuilder.Box(new Vector3(0.8f, 1.2f, 0.05f), Color32.Rgb(0x8FC6D8), SurfaceKind.Glass),
                new Vector3(0.6f + i * 0.5f, 0.6f, i * 0.7f), Material.Pane);
    }
}
