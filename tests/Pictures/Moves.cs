using Xunit;

namespace PicturesTests;

/// <summary>Moments of a jump, a roll, a start, swimming and stopping. Above them is a running jump from take-off to landing.</summary>
public class Moves : PeoplePicture
{
    /// <summary>Clips of the running jump, each with a moment as a share of its length.</summary>
    static readonly (string Clip, float Moment)[] leap =
        [("JumpMove", 0.3f), ("JumpMove", 1), ("AirMove", 0.35f), ("AirMove", 0.68f), ("AirMove", 1)];

    protected override void Build()
    {
        ShowGround();
        var clips = new[] { "JumpStand", "AirStand", "Roll", "RunStartRight", "Swim", "RunStopRight" };
        for (var row = 0; row < clips.Length; row++)
            for (var i = 0; i < 8; i++)
                Show("Ben", new Vector3(i * 1.5f - 5.25f, row == 4 ? .2f : 0, row * 2.4f), 90, clips[row], i / 7.001f);
        LookFrom(new Vector3(0, 13f, -13f), new Vector3(0, .2f, 6.4f));
        Camera.FieldOfView = 30;

        Quaternion[]? earlier = null;
        for (var i = 0; i < leap.Length; i++)
        {
            var jumper = Show("Ben", new Vector3(i * 2.1f - 4.2f, 0.9f - (i - 2) * (i - 2) * 0.2f, 14.8f),
                90, leap[i].Clip, leap[i].Moment);
            Quaternion[] joints = [.. new[] { "RightThigh", "RightShin", "LeftThigh", "LeftShin" }
                .Select(name => jumper.Bone(name)!.LocalRotation)];
            if (earlier != null)
                Assert.True(joints.Zip(earlier).Max(static pair => DegreesBetween(pair.First, pair.Second)) >= 15,
                    $"{i}: the person doesn't move.");
            earlier = joints;
        }
    }

    static float DegreesBetween(Quaternion a, Quaternion b) =>
        2 * MathF.Acos(Math.Min(Math.Abs(Quaternion.Dot(a, b)), 1)) * Angles.ToDegrees;
}
