/*
 * Takes fifteen pictures of the player beside a wall, eight standing and seven running, to show
 * how the camera copes with the little room behind him. Each starts 0.4 m from the wall with a
 * given heading, view and pitch, and is taken after 1.5 s with the keys held.
 */
using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>The player at a wall, with the view turned away from it: standing, and running along it.</summary>
public class AtTheWall : GroundPicture
{
    protected override Picture Take()
    {
        Camera.Object.DestroyNow();
        TestGround.Box(new(-5, 4, 0), new(4, 8, 60), 0xD98E5F);
        TestGround.Box(new(4, 4, 0), new(1, 8, 60), 0x6E8FA6);
        TestGround.Enter(content, new Vector3(-2.6f, 0.2f, -8));
        var moments = new List<Picture>();
        // The keys work relative to the view: W at 0, S at 180, W A at 45 and A at 90 degrees lead
        // straight along the wall.
        foreach (var (heading, view, pitch, keys) in new[] { (-90, 90, 8, ""), (-90, 45, 8, ""), (90, 90, 8, ""), (90, 60, 30, ""), (90, -90, 50, ""),
            (-90, -90, 60, ""), (-90, 90, 60, ""), (-90, 90, -20, ""), (0, 0, 8, "W"), (0, 15, 8, "W"), (0, 30, 8, "W"), (0, 180, 8, "S"), (0, 165, 8, "S"), (0, 45, 8, "W A"), (0, 90, 8, "A") })
        {
            TestGround.Player.Motor.SetPositionAndRotation(new Vector3(-2.6f, 0.05f, -8), Angles.ToRotation(new Vector3(0, heading, 0)));
            var eyes = TPSCameraController.Instance;
            // Turn takes differences, so the angles left by the last picture are subtracted first.
            eyes.Turn(pitch - eyes.Pitch, Angles.Difference(eyes.Yaw, view));
            TestGround.Hold(keys, 1.5);
            Console.WriteLine($"{heading} {view} {pitch} {keys}: yaw {eyes.Yaw:0} pitch {eyes.Pitch:0} player {TestGround.Player.Transform.Position:0.0} {Engine.Drawing.Camera.Main!.Transform.Position:0.00} {Engine.Drawing.Camera.Main!.Transform.WorldAngles:0} fov {Engine.Drawing.Camera.Main.FieldOfView}");
            moments.Add(Graphics.Read().Resized(480, 270));
        }
        return Sheet.Of(moments, 5);
    }
}
