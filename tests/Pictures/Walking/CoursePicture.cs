namespace PicturesTests.Walking;

/// <summary>Base of pictures of a scene on the test course, with the whole content of the game.</summary>
public abstract class CoursePicture : PictureTest
{
    protected string content = "";

    protected override void Build()
    {
        content = BuildContent();
        Course.Build();
    }
}
