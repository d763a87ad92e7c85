using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>A motorbike that brakes with its rear wheel blocked: it leaves smoke and a mark.</summary>
public class SkiddingBike : PictureTest
{
    const int Motorbike = 8;

    string content = "";

    protected override void Build() => content = BuildContent();

    protected override Picture Take()
    {
        TestGround.Box(new Vector3(0, -0.5f, 60), new Vector3(60, 1, 200), 0x6B6E7A);
        TestGround.Enter(content, new Vector3(-1.6f, 0.1f, -0.3f));
        TestGround.WaitFor(ConstDataManager.CreateInstance());
        TestGround.WaitFor(EffectManager.CreateInstance());
        var player = TestGround.Player;
        player.Motor.SetPositionAndRotation(player.Transform.Position, Angles.ToRotation(new Vector3(0, 90, 0)));
        var bike = new ParkedCar(Motorbike, default, 0);
        Hold("", 0.5);
        Hold("F", 0.1);
        Hold("", 2.5);
        Hold("W", 3);
        Camera.Object.Destroy();
        var side = TestGround.AddCamera(40);
        Hold("Space", 0.7);
        var place = bike.Vehicle.Transform.Position;
        side.Transform.Position = place + new Vector3(4, 1.3f, -4.5f);
        side.Transform.LookAt(place + new Vector3(0, 0.5f, -1.2f));
        Stage.Step();
        return Graphics.Read();

        void Hold(string keys, double seconds)
        {
            for (var left = seconds; left > 0.01; left -= 0.25)
            {
                bike.Tell(player.FsmComp.CurrentState is SeatedStateBase ? 1ul : 0);
                TestGround.Hold(keys, Math.Min(left, 0.25));
            }
        }
    }
}
