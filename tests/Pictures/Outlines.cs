using Veyra.Stage.Effects;

namespace PicturesTests;

/// <summary>
/// Things that can be used have an outline while the player is near: a box, and a scaled and turned one. The one too far away has none.
/// </summary>
public class Outlines : PictureTest
{
    protected override float Seconds => 1;

    protected override void Build()
    {
        ShowGround(color: 0x6B6E7A);
        LookFrom(new Vector3(0.5f, 2, -2.6f), new Vector3(0, 0.6f, 0));
        Place(MeshBuilder.Box(new Vector3(1, 0.8f, 1), Color32.Rgb(0xA9764F)), new Vector3(-0.9f, 0.4f, 0), Color32.Rgb(0xFFFFFF));
        var turned = Place(MeshBuilder.Box(new Vector3(0.5f, 1, 0.5f), Color32.Rgb(0x3F8F8C)), new Vector3(0.9f, 0.9f, 0),
            Color32.Rgb(0xFFB224));
        turned.Transform.Rotation = Angles.ToRotation(new Vector3(20, 30, 25));
        turned.Transform.LocalScale = new Vector3(1.4f);
        Place(MeshBuilder.Box(new Vector3(2), Color32.Rgb(0xF0573F)), new Vector3(-4, 1, 16), Color32.Rgb(0xFFFFFF));
    }

    static MeshRenderer Place(MeshData mesh, Vector3 position, Color32 color)
    {
        var thing = Show(mesh, position);
        thing.Object.Add<OutlineTrigger>().outlineColor = color;
        return thing;
    }
}
