using PicturesTests.Walking;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>
/// A car hits a woman, another player, at 40 km/h. The first row shows her own camera, the second her game from the side, and the third the
/// driver's game, which learns of her fall a fifth of a second late.
/// </summary>
public class RunOver() : GroundPicture(120, 200, Asphalt)
{
    const float Speed = 40 / 3.6f, Start = -14;

    /// <summary>Delay in frames until the driver's game learns of the woman's movements.</summary>
    const int Late = 12;

    static readonly int[] shown = [62, 68, 74, 82, 110];

    /// <summary>The person whom the camera follows.</summary>
    static Transform filmed = null!;

    readonly List<(Vector3 Place, Vector3 Angles, int State)> hers = [];

    /// <summary>The other person: the driver in the woman's game, the woman in the driver's game.</summary>
    Twin twin = null!;

    protected override int Tolerated => 20;

    protected override void Build()
    {
        base.Build();
        for (var i = -20; i < 40; i++)
            TestGround.Box(new Vector3(-1.6f, 0.005f, i * 3), new Vector3(0.15f, 0.01f, 1.5f), 0xF2EBDD);
    }

    protected override Picture Take()
    {
        Camera.Object.DestroyNow();
        TestGround.Enter(content, new Vector3(0, 0.02f, 0), gender: 2);
        twin = new Twin(20);
        var pictures = new List<Picture>();
        pictures.AddRange(HerGame(isFromSide: false));
        pictures.AddRange(HerGame(isFromSide: true));
        pictures.AddRange(HisGame());
        return Sheet.Of(pictures, shown.Length);
    }

    List<Picture> HerGame(bool isFromSide)
    {
        var player = TestGround.Player;
        player.FsmComp.ChangeState<MoveState>();
        // In the first row the woman faces the car.
        player.Motor.SetPositionAndRotation(new Vector3(0, 0.02f, 0), Angles.ToRotation(new Vector3(0, isFromSide ? 0 : 180, 0)));
        CameraControlBridge.GoBehind(player.Transform);
        filmed = player.Transform;
        var car = new ParkedCar(1, new Vector3(0, 0.02f, Start), 0);
        twin.Sit(car.Entity);
        TestGround.Hold("", 1);
        hers.Clear();
        return Film(isFromSide, frame =>
        {
            if (frame % 2 == 0)
                car.Drive(Twin.Entity, new Vector3(0, 0.02f, Start + Speed * frame / 60), new Vector3(0, 0, Speed));
            hers.Add((player.Transform.Position, player.Transform.WorldAngles, player.FsmComp.StateId));
        }, car);
    }

    List<Picture> HisGame()
    {
        twin.Leave();
        twin = new Twin(0);
        filmed = PedManager.Query(Twin.Entity)!.Transform;
        TestGround.Player.Motor.SetPositionAndRotation(new Vector3(20, 0.02f, Start), Quaternion.Identity);
        TestDrive.Begin(1, new Vector3(0, 0, Start));
        TestGround.Hold("", 0.5);
        HeartBeatManager.RoundTrip = Late / 60d;
        return Film(true, frame =>
        {
            TestDrive.Vehicle.rb.Velocity = new Vector3(0, 0, Speed);
            twin.Tell(hers[Math.Max(frame - Late, 0)]);
        }, null);
    }

    static List<Picture> Film(bool isFromSide, Action<int> live, ParkedCar? car)
    {
        var pictures = new List<Picture>();
        if (isFromSide)
            Camera.BeginRendering += Look;
        for (var frame = 0; frame <= shown[^1]; frame++)
        {
            live(frame);
            TestGround.Hold("", 1 / 60d);
            if (shown.Contains(frame))
                pictures.Add(Graphics.Read().Resized(320, 180));
        }
        Camera.BeginRendering -= Look;
        car?.Remove();
        TestGround.Hold("", 0.5);
        return pictures;

        static void Look(Camera camera)
        {
            camera.FieldOfView = 44;
            var place = filmed.Position with { Y = 0.7f };
            camera.Transform.Position = place + new Vector3(7, 1.4f, 0);
            camera.Transform.LookAt(place);
        }
    }
}
