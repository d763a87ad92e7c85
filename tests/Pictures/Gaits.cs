/*
 * Shows one figure 32 times, a row for each gait and a column for each eighth of its cycle.
 */
namespace PicturesTests;

/// <summary>One cycle each of walking, running, sprinting and walking crouched.</summary>
public class Gaits : PeoplePicture
{
    protected override void Build()
    {
        ShowGround();
        var gaits = new[] { "Walk", "Run", "Sprint", "CrouchWalk" };
        // Column i stands at phase i / 8, from 0 to 0.875, as phase 1 would repeat the first.
        for (var row = 0; row < gaits.Length; row++)
            for (var i = 0; i < 8; i++)
                Show("Leo", new Vector3(i * 1.3f - 4.55f, 0, row * 2.4f), 90, gaits[row], i / 8f);
        LookFrom(new Vector3(0, 7.5f, -12f), new Vector3(0, .35f, 3.2f));
        Camera.FieldOfView = 24;
    }
}
