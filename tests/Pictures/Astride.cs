/*
 * Takes fifteen pictures of the player on each of three two-wheelers: eight while mounting, three
 * while riding and four while getting off. Hold runs the game in short steps, tells the vehicle
 * who sits on it and moves the side camera; Show does the same and then keeps a picture. The
 * player's state is checked after the ride and after getting off, so a vehicle that wasn't mounted
 * or left fails the test.
 */
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>
/// The player mounts a motorbike, a scooter and a bicycle, rides round a bend and gets off. Feet and hands stay in place.
/// </summary>
public class Astride() : GroundPicture(900, 900, Asphalt)
{
    /// <summary>
    /// The second entry of the keys is the bend: to the right for model 8, to the left for 9 and
    /// 10.
    /// </summary>
    static readonly (int Model, string[] Keys)[] rides =
        [(8, ["W", "W D", "W LeftControl"]), (9, ["W", "W A", "W"]), (10, ["W", "W A", "W"])];

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(-1.6f, 0.1f, -0.3f));
        var side = TestGround.AddCamera(30);
        var moments = new List<Picture>();
        foreach (var (model, keys) in rides)
        {
            var player = TestGround.Player;
            player.Motor.SetPositionAndRotation(new Vector3(-1.6f, 0.1f, -0.3f), Angles.ToRotation(new Vector3(0, 90, 0)));
            var bike = new ParkedCar(model, new Vector3(0, 0.05f, 0), 0);
            Hold("", 0.3, new Vector3(-3.4f, 1.5f, 2.4f));
            Hold("F", 0.1, new Vector3(-3.4f, 1.5f, 2.4f));
            for (var i = 0; i < 8; i++)
                Show("", 0.27, new Vector3(-3.4f, 1.5f, 2.4f));
            Show(keys[0], 1.5, new Vector3(4.2f, 1.1f, 0.4f));
            Show(keys[1], 1.2, new Vector3(0.5f, 1.2f, 4.4f));
            Show(keys[2], 1, new Vector3(-4.2f, 1.2f, -1.6f));
            Assert.IsType<DrivingCarState>(player.FsmComp.CurrentState);
            Hold("S", 2.5, default);
            Hold("F", 0.1, new Vector3(-3.4f, 1.5f, 2.4f));
            for (var i = 0; i < 4; i++)
                Show("", 0.42, new Vector3(-3.4f, 1.5f, 2.4f));
            Hold("", 1, default);
            Assert.IsType<MoveState>(player.FsmComp.CurrentState);
            bike.Remove();
            Hold("", 0.5, default);

            void Hold(string held, double seconds, Vector3 from)
            {
                // For 0.27 s the steps are 0.1, 0.1 and 0.07; the limit of 0.01 drops a tiny rest
                // left by rounding.
                for (var left = seconds; left > 0.01; left -= 0.1)
                {
                    // Shadows build up over several drawn frames, so the last ones before the picture are drawn.
                    Stage.IsUnseen = left > 0.35;
                    // The vehicle learns before each step whether the player, 1, sits on it.
                    bike.Tell(player.FsmComp.CurrentState is SeatedStateBase ? 1ul : 0);
                    TestGround.Hold(held, Math.Min(left, 0.1), () => Film(from));
                }
            }

            void Show(string held, double seconds, Vector3 from)
            {
                Hold(held, seconds, from);
                moments.Add(Graphics.Read().Resized(400, 225));
            }

            void Film(Vector3 from)
            {
                // While the vehicle isn't registered, as after its removal, the camera stays where
                // it is.
                if (!VehicleManager.Contains(bike.Entity))
                    return;
                var place = bike.Vehicle.Transform;
                // The offset turns with the vehicle, so the camera keeps to the same side of it in
                // the bend.
                side.Transform.Position = place.Position + Vector3.Transform(from, place.Rotation);
                side.Transform.LookAt(place.Position + new Vector3(0, 0.75f, 0));
            }
        }
        return Sheet.Of(moments, 5);
    }
}
