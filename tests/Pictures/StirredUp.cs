/*
 * Films two falls and a plunge with a car, three moments each, and puts the nine pictures on one
 * sheet. Fall places the side camera and the player, then lets time pass while the twin follows.
 * Plunge drops a vehicle instead. All of them add to the same list, so the order of the calls is
 * the order on the sheet.
 */
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>
/// A player who lands stirs up dust, and one who falls into water makes a splash. The other player beside him does so, too, and a car more
/// than both.
/// </summary>
public class StirredUp : CoursePicture
{
    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        TestGround.WaitFor(ObjectPoolUtility.CreateInstance());
        TestGround.WaitFor(EffectManager.CreateInstance());
        var twin = new Twin();
        var side = TestGround.AddCamera(34);
        var moments = new List<Picture>();
        Fall(new Vector3(0, 3, 4), 0.68, 0.1, 0.25);
        Fall(new Vector3(0, 3, 36), 0.85, 0.2, 0.5);
        // Has to come last: the camera handler it adds stays attached and would take the view away
        // from the falls.
        Plunge();
        return Sheet.Of(moments, 3);

        void Plunge()
        {
            TestGround.WaitFor(NetManager.CreateInstance());
            TestDrive.Begin(1, new Vector3(0, 0, 10));
            Engine.Drawing.Camera.BeginRendering += static camera =>
            {
                camera.Transform.Position = new Vector3(9, 3, 26);
                camera.Transform.LookAt(new Vector3(0, 0.4f, 39));
            };
            TestDrive.Vehicle.Transform.SetPose(new Vector3(0, 2.5f, 35), Angles.ToRotation(new Vector3(8, 0, 0)));
            TestDrive.Vehicle.rb.Velocity = new Vector3(0, 0, 7);
            foreach (var moment in new[] { 0.7, 0.25, 0.5 })
            {
                TestGround.Hold("", moment);
                moments.Add(Graphics.Read().Resized(426, 240));
            }
        }

        void Fall(Vector3 start, params double[] seconds)
        {
            // The camera's height doesn't depend on how high the fall starts, so it looks at the
            // place of landing.
            side.Transform.Position = start with { Y = 1.2f } + new Vector3(3, 0, -8);
            side.Transform.LookAt(start with { Y = -0.2f } + new Vector3(0.6f, 0, 0));
            TestGround.Player.SetPosition(start);
            // The times are waits between pictures, not points in time: 0.68, 0.1 and 0.25 show
            // the fall after 0.68, 0.78 and 1.03 seconds.
            foreach (var moment in seconds)
            {
                TestGround.Hold("", moment, twin.Follow);
                moments.Add(Graphics.Read().Resized(426, 240));
            }
        }
    }
}
