/*
 * Films a player who gets into a parked car and out again, in 32 pictures over 9.6 seconds. Take
 * presses the key twice, reports to the car after each moment whether the player sat in it, and
 * notes his state. The hands are measured once while he drives, and the notes are checked at the
 * end.
 */
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>
/// The player walks round the bonnet to the driver's door, gets in, and gets out again. Feet, hands and doors fit together.
/// </summary>
public class GettingIn() : GroundPicture(40, 40, Asphalt)
{
    /// <summary>Seconds between two pictures.</summary>
    const double Moment = 0.3;

    /// <summary>
    /// The hands are measured in picture 21, and the key to get out is pressed in the next one.
    /// </summary>
    const int Moments = 32, Drives = 21;

    protected override void Build()
    {
        base.Build();
        // A raised strip whose top is at 0.075 m. It begins at x = 1.2, so the player starts on
        // it.
        TestGround.Box(new(6.2f, -0.425f, 0), new(10, 1, 40), 0xD9C6A5);
    }

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(2.2f, 0.1f, 0.5f));
        var car = new ParkedCar(1, new Vector3(0, 0.05f, 0), 0);
        TestGround.AddCamera(26, new Vector3(-8.5f, 3.2f, 4.2f), new Vector3(-0.5f, 0.7f, 0.2f));
        var moments = new List<Picture>();
        var states = new List<string>();
        for (var i = 0; i < Moments; i++)
        {
            // Read before time passes, so the car is told the state from the start of this moment.
            var isSeated = TestGround.Player.FsmComp.CurrentState is DrivingCarState;
            // The same key gets in and out.
            TestGround.Hold(i == 0 || i == Drives + 1 ? "F" : "", Moment);
            car.Tell(isSeated ? 1ul : 0);
            moments.Add(Graphics.Read().Resized(320, 180));
            // Each hand must be 15 to 22 cm from the wheel's centre, about where its rim is.
            if (i == Drives)
                foreach (var hand in new[] { "LeftHand", "RightHand" })
                    Assert.InRange(Vector3.Distance(TestGround.Player.AnimationComp.LayerPlayer.Bone(hand)!.Position,
                        car.Vehicle.VehiclePrefabConfig.CarConfigHolder!.steeringWheelModel!.Position), 0.15f, 0.22f);
            var state = TestGround.Player.FsmComp.CurrentState!;
            states.Add($"{state.GetType().Name} {(state as PlayerStateBase)?.GetSubStateId()} {TestGround.Player.Transform.Position:0.0}");
        }
        // He must have driven at some point and be on his feet at the end.
        Assert.Contains(states, static state => state.StartsWith("DrivingCarState"));
        Assert.StartsWith("MoveState", states[^1]);
        return Sheet.Of(moments, 4);
    }
}
