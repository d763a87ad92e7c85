/*
 * Lays a flat square of water 4000 units wide at height zero, adds clouds and looks out from its
 * middle.
 */
namespace PicturesTests;

/// <summary>Water and clouds under a low sun.</summary>
public class Sea : PictureTest
{
    protected override void Build()
    {
        Graphics.Daylight = Daylight.At(17);
        // The target is 4 higher than the eye, so the horizon lies below the middle of the
        // picture.
        LookFrom(new Vector3(0, 12, 0), new Vector3(-60, 16, 60));
        var water = new MeshBuilder();
        const float size = 2000;
        water.AddQuad(new Vector3(-size, 0, -size), new Vector3(-size, 0, size), new Vector3(size, 0, size), new Vector3(size, 0, -size),
            new Color32(255, 255, 255));
        Show(water.ToMesh(), material: Material.Water).Shadows = ShadowMode.None;
        new SceneObject("clouds").Add<Clouds>();
    }
}
