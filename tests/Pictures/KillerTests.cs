/*
 * Builds a closed room of boxes, puts the player near one corner and a second figure in with him
 * as the murderer, then switches to the death camera. For five seconds the callback moves the
 * figure on and records how far the camera has got beyond a wall or the ceiling. The test passes
 * only if the largest value stays below zero.
 */
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

public sealed class KillerTests
{
    /// <summary>Distance in metres from the middle of the room to each wall.</summary>
    const float Wall = 2.2f;

    /// <summary>Height of the room in metres.</summary>
    const float Ceiling = 3;

    [Fact]
    public void The_camera_stays_inside_a_small_room_to_show_the_killer()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        TestGround.Box(new Vector3(0, -0.5f, 0), new Vector3(40, 1, 40));
        TestGround.Box(new Vector3(0, Ceiling + 0.5f, 0), new Vector3(8, 1, 8));
        foreach (var side in new[] { -1, 1 })
        {
            // Half the box's thickness is added, so the inner face lies at 2.7 - 0.5 = 2.2 m.
            TestGround.Box(new Vector3(side * (Wall + 0.5f), 1.5f, 0), new Vector3(1, 3, 8));
            TestGround.Box(new Vector3(0, 1.5f, side * (Wall + 0.5f)), new Vector3(8, 3, 1));
        }
        TestGround.Enter(content, new Vector3(-1, 0.02f, -1));
        var twin = new Twin(2);
        CameraManager.Death.SetMurderer(PedManager.Query(Twin.Entity)!.Transform);
        CameraManager.SwitchCameraMode(CameraMode.Death);
        var farthest = float.NegativeInfinity;
        TestGround.Hold("", 5, () =>
        {
            twin.Follow();
            var eye = CameraManager.CameraKit.CameraTrans.Position;
            // An eye at (1.2, 2, 0.5) gives max(1.2 - 2.2, 2 - 3) = -1, which is inside.
            farthest = MathF.Max(farthest, MathF.Max(MathF.Max(MathF.Abs(eye.X), MathF.Abs(eye.Z)) - Wall, eye.Y - Ceiling));
        });
        Assert.True(farthest < 0, $"The camera is {farthest} m inside a wall.");
    }
}
