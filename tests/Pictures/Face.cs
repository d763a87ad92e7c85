namespace PicturesTests;

/// <summary>A face from the shortest distance that the camera ever has.</summary>
public class Face : PeoplePicture
{
    protected override void Build()
    {
        ShowGround();
        Show("Leo", new Vector3(-.24f, 0, 0), 172, "Idle", 0);
        Show("Eva", new Vector3(.26f, 0, 0), 190, "Idle", 0);
        LookFrom(new Vector3(0, 1.5f, -1.7f), new Vector3(0, 1.42f, 0));
        Camera.FieldOfView = 32;
    }
}
