/*
 * Drives one pick-up through a whole tow: the player gets in, reverses until the trailer couples,
 * pulls it round a bend and lets it go, with four pictures on the way. The local Hold and Keep
 * both use the truck, so LoseTruck, which removes it, has to come after the last picture.
 * FollowOther then needs only its own two vehicles.
 */
using PicturesTests.Walking;
using Veyra.World.Vehicles;
using Xunit;

namespace PicturesTests;

/// <summary>A pick-up backs up to a trailer, pulls it round a bend, and releases it.</summary>
public class Towing() : GroundPicture(400, 400, Asphalt)
{
    /// <summary>More pixels may differ than usual, because no two drives are quite alike.</summary>
    protected override int Tolerated => 40;

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(-2.4f, 0.1f, 0));
        var trailer = new ParkedCar(14, new Vector3(0, 0.05f, -5), 0);
        var truck = new ParkedCar(6, new Vector3(0, 0.05f, 0), 0);
        var side = TestGround.AddCamera(42);
        var moments = new List<Picture>();
        TestGround.Player.Motor.SetPosition(truck.Vehicle.vehicleEnterPoints[0].Position + new Vector3(0, 0.05f, 0));
        Hold("", 0.5, 0);
        Hold("F", 0.2, 0);
        // Waits up to 6 seconds for the player to get in. The server's answer is imitated: driver
        // 0 until he sits, then 1.
        for (var i = 0; i < 60 && TestGround.Player.FsmComp.CurrentState is not DrivingCarState; i++)
            Hold("", 0.1, TestGround.Player.FsmComp.CurrentState is SeatedStateBase ? 1ul : 0);
        Assert.IsType<DrivingCarState>(TestGround.Player.FsmComp.CurrentState);
        Keep();
        var towed = (TrailerControl)trailer.Vehicle.VehicleEngineComp.CurrentVehicleControl!;
        // Backs up for at most 8 seconds and stops at the first step after which the trailer knows
        // its truck.
        for (var i = 0; i < 80 && towed.truckVehicle == null; i++)
            Hold("S", 0.1, 1);
        Assert.True(towed.truckVehicle != null,
            $"The truck is at {truck.Vehicle.Transform.Position}, the trailer at {trailer.Vehicle.Transform.Position}.");
        Hold("Space", 1, 1);
        Keep();
        Hold("W", 3, 1);
        Hold("W D", 2.2, 1);
        Keep();
        // Stays attached to the truck, so its position is read anew in each check below.
        var hitch = truck.Vehicle.VehiclePrefabConfig.Hitch!;
        // The trailer's own origin is its coupling, so this distance is the gap between the two.
        Assert.True(Vector3.Distance(hitch.Position, trailer.Vehicle.Transform.Position) < 0.25f,
            $"The hitch is at {hitch.Position}, the coupling at {trailer.Vehicle.Transform.Position}.");
        Hold("Space", 2.5, 1);
        Hold("H", 0.1, 1);
        Assert.Null(towed.truckVehicle);
        Hold("W", 2, 1);
        Keep();
        Assert.True(Vector3.Distance(hitch.Position, trailer.Vehicle.Transform.Position) > 2);
        LoseTruck();
        FollowOther();
        return Sheet.Of(moments, 2);

        // The truck disappears with the trailer on its hitch. The trailer must brake, and be free for the next one.
        void LoseTruck()
        {
            var (body, goal) = (truck.Vehicle.Transform, trailer.Vehicle.Transform);
            // Moves the truck so that its hitch lands on the coupling. With the hitch 3 m behind
            // the truck's origin, the truck ends up 3 m ahead of the trailer and turned like it.
            body.SetPose(goal.ToWorld(-body.ToLocal(hitch.Position)), goal.Rotation);
            truck.Vehicle.rb.Velocity = truck.Vehicle.rb.AngularVelocity = default;
            Hold("Space", 0.5, 1);
            Assert.NotNull(towed.truckVehicle);
            truck.Remove();
            // Not the local Hold, which would first send a message to the removed truck.
            TestGround.Hold("", 0.5);
            Assert.Null(towed.truckVehicle);
            Assert.True(trailer.Vehicle.Get<TruckTrailer>()!.wheels[0].BrakeTorque > 0);
        }

        // Another player drives past with a trailer. The server's messages about the car and about the trailer never describe the same
        // moment.
        void FollowOther()
        {
            const ulong driver = 900;
            // The trailer's messages lag by 0.07 seconds, which is 0.84 m at this speed. The
            // distance from the car's origin to its coupling hides the outer variable of the same
            // name.
            const float speed = 12, late = 0.07f, hitch = 2.83f;
            var (his, hung) = (new ParkedCar(6, new Vector3(30, 0.05f, 0), 0), new ParkedCar(14, new Vector3(30, 0.05f, -hitch), 0));
            // Sends 30 pairs of messages a second for two seconds. At 1 second the car is told z =
            // 12 and the trailer 8.33, although 9.17 would fit the hitch.
            for (var time = 0f; time < 2; time += 1 / 30f)
            {
                his.Drive(driver, new Vector3(30, 0.05f, time * speed), new Vector3(0, 0, speed));
                // Keeps the trailer at its start until the delay has passed, instead of placing it
                // further back.
                hung.Drive(driver, new Vector3(30, 0.05f, MathF.Max(time - late, 0) * speed - hitch),
                    new Vector3(0, 0, speed), isTowed: true);
                TestGround.Hold("", 1 / 30d);
            }
            var ball = his.Vehicle.VehiclePrefabConfig.Hitch!.Position;
            // The gap allowed is far smaller than the 0.84 m between the messages, so following
            // them literally would fail.
            Assert.True(Vector3.Distance(ball, hung.Vehicle.Transform.Position) < 0.15f,
                $"The other player's hitch is at {ball}, the coupling at {hung.Vehicle.Transform.Position}.");
        }

        // Tells the truck its driver before each stretch of time; 0 means nobody and 1 the player.
        void Hold(string keys, double seconds, ulong driver)
        {
            truck.Tell(driver);
            TestGround.Hold(keys, seconds);
        }

        void Keep()
        {
            var middle = (truck.Vehicle.Transform.Position + trailer.Vehicle.Transform.Position) / 2;
            side.Transform.Position = middle + new Vector3(7, 3.2f, 5);
            side.Transform.LookAt(middle + new Vector3(0, 0.5f, 0));
            // One frame has to pass for the picture to show the view from the camera's new place.
            TestGround.Hold("", 1 / 60d);
            moments.Add(Graphics.Read().Resized(640, 360));
        }
    }
}
