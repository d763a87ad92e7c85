namespace PicturesTests;

/// Jump, landing in the air, roll, start and swimming, moment by moment.
public class Moves : PeoplePicture
{
    protected override void Build()
    {
        ShowGround();
        var clips = new[] { "JumpStand", "AirMove", "Roll", "RunStartRight", "Swim", "RunStopRight" };
        for (var row = 0; row < clips.Length; row++)
            for (var i = 0; i < 8; i++)
                Show("Ben", new Vector3(i * 1.5f - 5.25f, row == 4 ? .2f : 0, row * 2.4f), 90, clips[row], i / 7.001f);
        LookFrom(new Vector3(0, 13f, -13f), new Vector3(0, .2f, 5.4f));
        Camera.FieldOfView = 27;
    }
}
