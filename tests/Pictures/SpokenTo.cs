/*
 * Checks the random camera views of a dialogue for two speakers. For each one the player is put in
 * front, the camera switches to dialogue mode, and six views are photographed and measured. Look
 * turns a head into two screen points, from which the test decides whether the face is visible.
 * Faults are collected and asserted after both speakers are done.
 */
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>The views of a conversation: of somebody who stands, and of somebody on a bench, with the player in front.</summary>
public class SpokenTo
{
    const int Width = 640, Height = 360, Edda = 5, Greta = 7;

    /// <summary>Share of the picture's height below which subtitles are.</summary>
    const float Subtitles = 0.25f;

    [Fact]
    public void The_speakers_face_is_above_the_subtitles_and_not_behind_the_player()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(Width, Height);
        Graphics.Daylight = Daylight.Noon;
        TestGround.Box(new Vector3(0, -0.5f, 0), new Vector3(60, 1, 60), 0xD9C6A5);
        TestGround.Enter(content, new Vector3(0, 0.02f, -20));
        var people = new Townspeople();
        var speakers = new[] { people.Add(Edda, new Vector3(-5, 0, 0), 180), people.Add(Greta, new Vector3(5, 0, 0), 180) };
        people.Appear();
        var moments = new List<Picture>();
        var faults = new List<string>();
        foreach (var speaker in speakers.Select(Townspeople.Of))
        {
            // The speakers are turned by 180 degrees, so a player 1.2 towards negative Z with no
            // rotation stands face to face with them.
            TestGround.Player.Motor.SetPositionAndRotation(speaker.Transform.Position - Vector3.UnitZ * 1.2f, Quaternion.Identity);
            TestGround.Hold("", 0.5, people.Tell);
            CameraManager.SwitchCameraMode(CameraMode.Dialogue);
            CameraManager.SwitchTarget(speaker.Transform, true, false);
            // Each line of a conversation has a random view.
            for (var line = 0; line < 6; line++)
            {
                EventManager.SendEvent(CameraEvents.SwitchCameraView);
                TestGround.Hold("", 0.1, people.Tell);
                moments.Add(Graphics.Read());
                var (speaking, listening) = (Look(speaker.AnimationComp), Look(TestGround.Player.AnimationComp));
                // Screen Y grows upwards and Z is the depth. The chin must be at 90 or higher and
                // the hair no higher than 360. The player is in the way if his chin is nearer to
                // the camera and less than 72 from the speaker's.
                if (speaking.Chin.Y < Height * Subtitles || speaking.Hair.Y > Height
                    || listening.Chin.Z < speaking.Chin.Z && Vector3.Distance(speaking.Chin, listening.Chin) < Height / 5f)
                    faults.Add($"{speaker.NpcCreatorCfg?.name}, line {line}: {speaking}, player {listening}");
            }
        }
        // Saved before the assertion, so that the pictures exist when the test fails.
        Sheet.Of(moments, 6).Save(Path.Combine(PictureTest.FindRoot(), "artifacts/pictures/SpokenTo/large.png"));
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        static (Vector3 Chin, Vector3 Hair) Look(AnimationComp body)
        {
            // The head bone serves as the chin, and a point 0.3 above it as the hair.
            var chin = body.LayerPlayer.Bone("Head")!.Position;
            var camera = Engine.Drawing.Camera.Main!;
            return (camera.WorldToScreen(chin), camera.WorldToScreen(chin + Vector3.UnitY * 0.3f));
        }
    }
}
