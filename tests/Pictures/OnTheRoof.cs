using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>A passenger climbs onto the roof of the moving car, leans over too far and falls.</summary>
public class OnTheRoof() : GroundPicture(60, 60, Asphalt)
{
    /// <summary>More pixels may differ than usual, because no two drives are quite alike.</summary>
    protected override int Tolerated => 40;

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(2.4f, 0.1f, 0));
        var car = new ParkedCar(1, new Vector3(0, 0.05f, 0), 0);
        TestGround.AddCamera(40, new Vector3(4.6f, 2.4f, 5.2f), new Vector3(0, 1.2f, 0));
        var moments = new List<Picture>();
        TestGround.Hold("G", 0.2);
        for (var i = 0; i < 60 && TestGround.Player.FsmComp.CurrentState is not PassengerCarState; i++)
            TestGround.Hold("", 0.1);
        car.Tell(1, at: 1);
        TestGround.Hold("", 1);
        Keep();
        TestGround.Hold("E", 0.2);
        TestGround.Hold("", 0.8);
        Keep();
        Assert.True(TestGround.Player.FsmComp.CurrentState is SurfCarState, $"The player is in {TestGround.Player.FsmComp.CurrentState}.");
        TestGround.Hold("D", 0.55);
        Keep();
        TestGround.Hold("D", 0.6);
        Keep();
        return Sheet.Of(moments, 2);

        void Keep() => moments.Add(Graphics.Read().Resized(640, 360));
    }
}
