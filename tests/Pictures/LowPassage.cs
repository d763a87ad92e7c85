/*
 * Walks a crouching player through a low passage and checks his head, his state and the camera in
 * each phase. The phases build on each other: the second walk starts where the first ended.
 */
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

public class LowPassage
{
    /// <summary>The player crouches in the passage. He stands up as soon as there is room, even if the camera is still inside.</summary>
    [Fact]
    public void The_camera_follows_the_player_through_a_low_passage()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        Course.Build();
        TestGround.Box(new(0, 1.25f, -4), new(2, 0.2f, 5));
        TestGround.Enter(content, new Vector3(0, 0.02f, -8.5f));
        TestGround.Hold("C", 0.05);
        TestGround.Hold("W", 3, () =>
        {
            if (TestGround.Player.Transform.Position.Z > -6)
                Assert.InRange(TestGround.Player.AnimationComp.LayerPlayer.Bone("Head")!.Position.Y, 0.5f, 0.95f);
        });
        // Pressing C again under the roof must leave him crouching.
        TestGround.Hold("C W", 0.05);
        Assert.IsType<CrouchState>(TestGround.Player.FsmComp.CurrentState);

        var eye = CameraManager.CameraKit.CameraTrans;
        var before = eye.Position;
        var furthest = 0f;
        TestGround.Hold("W", 4, () =>
        {
            // Keeps the longest camera move between two frames. At least 0.05 shows that it moved
            // at all, and at most 0.3 rules out a jump as he stands up.
            furthest = Math.Max(furthest, Vector3.Distance(before, eye.Position));
            before = eye.Position;
        });
        Assert.IsType<MoveState>(TestGround.Player.FsmComp.CurrentState);
        Assert.InRange(furthest, 0.05f, 0.3f);
        Assert.InRange(eye.Position.Y, TestGround.Player.Transform.Position.Y + 1.9f, TestGround.Player.Transform.Position.Y + 2.5f);
    }
}
