namespace PicturesTests.Walking;

/// <summary>Base of pictures of a scene on level ground of this size in metres, with the whole content of the game.</summary>
public abstract class GroundPicture(float width = 60, float length = 60, int color = GroundPicture.Sand) : PictureTest
{
    protected const int Sand = 0xD9C6A5, Asphalt = 0x6B6E7A;

    protected string content = "";

    protected override void Build()
    {
        content = BuildContent();
        TestGround.Box(new Vector3(0, -0.5f, 0), new Vector3(width, 1, length), color);
    }
}
