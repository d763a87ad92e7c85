/*
 * Puts six people side by side, facing the camera, for one picture.
 */
namespace PicturesTests;

/// <summary>Six people made of the same few pieces.</summary>
public class Cast : PeoplePicture
{
    protected override void Build()
    {
        ShowGround();
        var names = new[] { "Leo", "Mina", "Sam", "Ida", "Ben", "Eva" };
        // They stand from x = -2.1 to 2.15, with idle times 0.17 apart so that they don't move in
        // step.
        for (var i = 0; i < names.Length; i++)
            Show(names[i], new Vector3(i * .85f - 2.1f, 0, 0), 180, "Idle", i * .17f);
        LookFrom(new Vector3(0, 1.25f, -4.6f), new Vector3(0, .95f, 0));
        Camera.FieldOfView = 34;
    }
}
