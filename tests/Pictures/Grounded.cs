/*
 * Photographs the player's feet at noon, at night, while walking and just after the start of a
 * jump. The four moments follow one another in the same scene, and a side camera goes along with
 * the player.
 */
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>The ground below a standing player is darker at his feet, in the shade and at night.</summary>
public class Grounded : CoursePicture
{
    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        var side = TestGround.AddCamera(30);
        var moments = new List<Picture>();
        foreach (var (hour, keys, seconds) in new[] { (12f, "", 0.8), (23f, "", 0.4), (12f, "W", 0.9), (12f, "W Space", 0.35) })
        {
            Graphics.Daylight = Daylight.At(hour);
            // Look runs while the time passes, so the camera keeps its distance from a moving
            // player.
            TestGround.Hold(keys, seconds, Look);
            moments.Add(Graphics.Read().Resized(640, 360));
        }
        return Sheet.Of(moments, 2);

        void Look()
        {
            var place = TestGround.Player.Transform.Position;
            side.Transform.Position = place + new Vector3(1.6f, 1.2f, 2.2f);
            side.Transform.LookAt(place + new Vector3(0, 0.25f, 0));
        }
    }
}
