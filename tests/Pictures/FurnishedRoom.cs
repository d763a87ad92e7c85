/*
 * Loads the room's prefab from the content, puts a copy into the scene and looks at it in noon
 * light with a wide view.
 */
using Engine.Assets;

namespace PicturesTests;

/// <summary>The small room, seen from its door.</summary>
public class FurnishedRoom : PictureTest
{
    protected override void Build()
    {
        AssetStore.Open("room", new ContentFolder(BuildContent())).LoadNow("Scene/Room/Prefab/Room.prefab").Get<Template>()!.Instantiate();
        Graphics.Daylight = Daylight.Noon;
        Camera.FieldOfView = 70;
        LookFrom(new Vector3(-0.3f, 1.75f, -2.8f), new Vector3(0.3f, 1.1f, 1));
    }
}
