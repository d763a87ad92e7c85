/*
 * Lets the test's player get into his own car and out again, and passes this on to a twin with a
 * second car, 8 m aside, where the camera looks. In each round the cars and the twin are told who
 * sits, then a picture is taken and the twin's seat is noted.
 */
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>Another player gets into a car and out of it, by the messages of the server.</summary>
public class OtherPlayerDrives() : GroundPicture(60, 60, Asphalt)
{
    const double Moment = 0.35;
    /// <summary>
    /// F is pressed in rounds 0 and 14, so he gets out after 14 * 0.35 = 4.9 s of 8.4 s.
    /// </summary>
    const int Moments = 24, GetsOff = 14;
    const float Aside = 8;

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(-2.4f, 0.1f, -1.8f));
        var own = new ParkedCar(1, new Vector3(0, 0.05f, 0), 0);
        var his = new ParkedCar(1, new Vector3(Aside, 0.05f, 0), 0);
        var twin = new Twin(Aside);
        TestGround.AddCamera(40, new Vector3(Aside - 5.2f, 2.4f, 3.4f), new Vector3(Aside - 0.6f, 0.7f, 0));
        var moments = new List<Picture>();
        var seats = new List<bool>();
        for (var i = 0; i < Moments; i++)
        {
            TestGround.Hold(i is 0 or GetsOff ? "F" : "", Moment, twin.Follow);
            // While getting off he counts as seated until he is out.
            var isSeated = TestGround.Player.FsmComp.CurrentState is DrivingCarState or DriverGetOffCarState { IsOut: false };
            own.Tell(isSeated ? 1ul : 0);
            his.Tell(isSeated ? Twin.Entity : 0, like: own);
            twin.Sit(isSeated ? his.Entity : 0);
            moments.Add(Graphics.Read().Resized(320, 180));
            seats.Add(ReferenceEquals(PedManager.Query(Twin.Entity)!.Transform.Parent, his.Vehicle.seats[0].Transform));
        }
        // Checks the twin just before the second F and at the end.
        Assert.True(seats[GetsOff - 1] && !seats[^1]);
        return Sheet.Of(moments, 4);
    }
}
