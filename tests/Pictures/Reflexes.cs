namespace PicturesTests;

/// <summary>
/// Moments of six movements: two dives out of the way of a car, a person startled from behind, a driver who is pushed out, and taking low
/// and high cover. In front, four people shoot blindly out of cover towards the camera.
/// </summary>
public class Reflexes : PeoplePicture
{
    static readonly (string Clip, int Heading)[] rows =
        [("DiveLeft", 180), ("DiveRight", 180), ("WhirlLeft", 0), ("PushedOut", 180), ("HideLowLeft", 180), ("HideHighLeft", 0)];

    protected override void Build()
    {
        ShowGround();
        string[] blind = ["BlindLowLeft", "BlindLowRight", "BlindHighLeft", "BlindHighRight"];
        for (var i = 0; i < blind.Length; i++)
            Show("Ben", new Vector3(i * 2.6f - 3.9f, 0, -2.6f), i < 2 ? 180 : 0, blind[i], 0);
        for (var row = 0; row < rows.Length; row++)
            for (var i = 0; i < 8; i++)
                Show("Ben", new Vector3(i * 1.7f - 5.95f, 0, row * 2.6f), rows[row].Heading, rows[row].Clip, i / 7.001f);
        LookFrom(new Vector3(0, 14f, -15f), new Vector3(0, .2f, 5.4f));
        Camera.FieldOfView = 31;
    }
}
