/*
 * Drives a car at two people and checks how each withstands it. The player gets in, pushes slowly
 * against Uma, backs off, and then races towards Dmitri once Uma is out of the way. Pass moves
 * everything on, See also takes a picture, and LookAt sets the side camera for each meeting. The
 * scenes build on each other, as car and people keep their state.
 */
using PicturesTests.Walking;
using Veyra.Config;
using Xunit;

namespace PicturesTests;

/// <summary>
/// Two of the city's people don't flee from cars: one holds a slow car with bare hands, and the other lets a fast one pass below.
/// </summary>
public class StrongPeople() : GroundPicture(400, 400, Asphalt)
{
    protected override int Tolerated => 30;

    protected override void Build()
    {
        base.Build();
        TestGround.Box(new(-6, -0.35f, 0), new(6, 1, 400), 0xD9C6A5);
    }

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(-2.5f, 0.1f, 1));
        var car = new ParkedCar(1, new Vector3(0, 0.05f, 0), 0);
        var people = new Townspeople();
        var uma = people.Add(RowOf("Uma"), new Vector3(0, 0, 10), 180);
        var dmitri = people.Add(RowOf("Dmitri"), new Vector3(0, 0, 48), 180);
        people.Appear();
        var side = TestGround.AddCamera(27);
        var moments = new List<Picture>();
        TestGround.Hold("F", 0.3, people.Tell);
        // Waits five seconds in short pieces, because Pass tells the car only once per call
        // whether the player is seated.
        for (var i = 0; i < 20; i++)
            Pass("", 0.25);
        LookAt(6);
        for (var i = 0; i < 4; i++)
            See("W", i == 0 ? 2 : 0.5);
        // After 3.5 seconds of driving the car must still be in front of Uma, who stands at 10.
        Assert.InRange(car.Vehicle.Transform.Position.Z, 5, 8);
        uma.PutAt(new Vector3(5, 0, 10));
        Pass("S", 0.5);
        Pass("", 1.5);
        LookAt(46);
        Stage.IsBlind = true;
        // Drives frame by frame until Dmitri reacts, so that the pictures start at that moment.
        // The limit of 60 ends the loop if he never does.
        while (Townspeople.Of(dmitri).FsmComp.CurrentState is HumanMoveSubState && car.Vehicle.Transform.Position.Z < 60)
            Pass("W", 1 / 60d);
        Stage.IsBlind = false;
        for (var i = 0; i < 8; i++)
            See("W", 0.15);
        Pass("", 1);
        // A missing state fails here, too, as the pattern needs an object.
        Assert.True(Townspeople.Of(dmitri).FsmComp.CurrentState is { IsDown: false }, "The car has knocked the person down.");
        return Sheet.Of(moments, 4);

        void LookAt(float along)
        {
            side.Transform.Position = new Vector3(12, 2.2f, along);
            side.Transform.LookAt(new Vector3(0, 1.9f, along));
        }

        void See(string keys, double seconds)
        {
            Pass(keys, seconds);
            moments.Add(Graphics.Read().Resized(480, 270));
        }

        void Pass(string keys, double seconds)
        {
            car.Tell(TestGround.Player.FsmComp.CurrentState is SeatedStateBase ? 1ul : 0);
            TestGround.Hold(keys, seconds, people.Tell);
        }
    }

    static int RowOf(string name) => ConfigLoader.NpcMap.Values.First(kind => kind.name == name).id;
}
