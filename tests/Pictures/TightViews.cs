/*
 * Builds a small street of boxes and takes nine pictures there in one go: four during a jump,
 * three of runs along a wall, and two with a van. The player is moved from one place to the next,
 * so each part starts from a known position whatever the one before did.
 */
using PicturesTests.Walking;
using Veyra.World.Vehicles;

namespace PicturesTests;

/// <summary>
/// The camera in tight places: four moments of a jump below an awning, a van from behind, standing and driving, and a player who runs along
/// a wall with the view turned away from it, by 15, 45 and 90 degrees.
/// </summary>
public class TightViews : PictureTest
{
    protected override int Tolerated => 20;

    protected override void Build() { }

    protected override Picture Take()
    {
        var content = BuildContent();
        Camera.Object.DestroyNow();
        TestGround.Box(new(0, -0.5f, 0), new(300, 1, 300), 0x6B6E7A);
        TestGround.Box(new(0, 0.07f, 0), new(6, 0.14f, 60), 0xD9C6A5);
        TestGround.Box(new(-5, 4, 0), new(4, 8, 60), 0xD98E5F);
        // The awning spans x from -3 to -1.8 with its underside at 2.7 m, just above the player,
        // who starts at x = -2.2.
        TestGround.Box(new(-2.4f, 3, 0), new(1.2f, 0.6f, 60), 0xC04A3A);
        TestGround.Box(new(-20, 4, 0), new(4, 8, 60), 0x6E8FA6);
        TestGround.Enter(content, new Vector3(-2.2f, 0.2f, 0));
        var moments = new List<Picture>();
        TestGround.Hold("", 0.5);
        TestGround.Hold("Space", 0.1);
        foreach (var _ in new int[4])
        {
            TestGround.Hold("", 0.2);
            moments.Add(Graphics.Read().Resized(640, 360));
        }
        // The keys make up for the view, so that he runs roughly towards +z: 45 degrees with W and
        // A gives 0, and 165 with S gives 345, which presses him slightly against the wall.
        foreach (var (view, keys) in new[] { (165, "S"), (45, "W A"), (90, "A") })
        {
            // The wall's face is at x = -18, so he starts 0.4 m from it.
            TestGround.Player.Motor.SetPositionAndRotation(new Vector3(-17.6f, 0.05f, -8), Quaternion.Identity);
            TPSCameraController.Instance.LookAlong(view);
            TestGround.Hold(keys, 1.5);
            moments.Add(Graphics.Read().Resized(640, 360));
        }
        TPSCameraController.Instance.LookAlong(0);
        var van = new ParkedCar(7, new Vector3(12, 0.1f, 0), 0);
        TestGround.Player.Motor.SetPositionAndRotation(new Vector3(9.8f, 0.1f, 1), Quaternion.Identity);
        foreach (var (keys, seconds) in new[] { ("F", 0.3), ("", 7), ("W", 3) })
        {
            // Short steps let the van hear soon after the player sits down that he drives it. The
            // 0.3 seconds of F become 0.25 and 0.05.
            for (var left = seconds; left > 0.01; left -= 0.25)
            {
                van.Tell(TestGround.Player.FsmComp.CurrentState is SeatedStateBase ? 1ul : 0);
                TestGround.Hold(keys, Math.Min(left, 0.25));
            }
            // Skips the short press of F, which leaves one picture of the van standing and one of
            // it driving.
            if (seconds > 1)
                moments.Add(Graphics.Read().Resized(640, 360));
        }
        return Sheet.Of(moments, 3);
    }
}
