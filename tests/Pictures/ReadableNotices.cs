using Engine.Assets;
using SceneObject = Engine.SceneObject;

namespace PicturesTests;

/// <summary>A notice board in the street, close enough to read it.</summary>
public class ReadableNotices : GamePicture
{
    protected override Task Open()
    {
        AssetStore.Default.LoadNow("Things/NoticeBoard.prefab").Get<Template>()!.Instantiate(new SceneObject("board").Transform)
            .Transform.Position = new Vector3(0, 0, -4);
        LookFrom(new Vector3(0.5f, 1.6f, -1), new Vector3(0, 1.35f, -4));
        return Task.CompletedTask;
    }
}
