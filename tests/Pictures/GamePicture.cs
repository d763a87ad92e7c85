namespace PicturesTests;

/// <summary>Base of pictures of screens that open as they do in the game, over an empty scene.</summary>
public abstract class GamePicture : PictureTest
{
    protected override float Seconds => 2;

    protected abstract Task Open();

    protected override void Build()
    {
        ShowGround();
        for (var i = 0; i < 7; i++)
            Show(MeshBuilder.Box(Vector3.One, Color32.Rgb(0xF0573F + i * 0x0A2818)), new Vector3(i * 1.3f - 4, 0.5f + i % 3, i % 2 * 3));
        Run().Forget();

        async Task Run()
        {
            await GameInterface.Start(BuildContent());
            await Open();
        }
    }
}
