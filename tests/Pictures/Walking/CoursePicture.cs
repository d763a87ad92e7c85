namespace PicturesTests.Walking;

/// A scene on the course, with all that the game has of content.
public abstract class CoursePicture : PictureTest
{
    protected string content = "";

    protected override void Build()
    {
        content = BuildContent();
        Course.Build();
    }
}
