/*
 * Rides a motorbike from one ground onto another with the brake held and returns two pictures: the
 * rider just after braking, and the marks where the grounds meet. Build only prepares the content,
 * since Take sets up its own ground, player and camera. The keys are held one after another, so
 * their durations decide where the bike is when Space is pressed.
 */
using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>
/// A motorbike that brakes with its rear wheel blocked, from asphalt onto grass. It leaves smoke, then dirt, and on each ground a mark of
/// its own.
/// </summary>
public class SkiddingBike : PictureTest
{
    const int Motorbike = 8;

    string content = "";

    protected override void Build() => content = BuildContent();

    protected override Picture Take()
    {
        const float aside = 6, grass = 43;
        // Both boxes are 100 long and meet at z = 43: this one spans -57 to 43, the next 43 to
        // 143. Their tops lie at y = 0.
        TestGround.Box(new Vector3(0, -0.5f, grass - 50), new Vector3(60, 1, 100), 0x6B6E7A);
        TestGround.Box(new Vector3(0, -0.5f, grass + 50), new Vector3(60, 1, 100), 0x98B968).Tag = "\u0083";
        TestGround.Enter(content, new Vector3(aside - 1.6f, 0.1f, -0.3f));
        TestGround.WaitFor(ConstDataManager.CreateInstance());
        TestGround.WaitFor(EffectManager.CreateInstance());
        var player = TestGround.Player;
        player.Motor.SetPositionAndRotation(player.Transform.Position, Angles.ToRotation(new Vector3(0, 90, 0)));
        var bike = new ParkedCar(Motorbike, new Vector3(aside, 0, 0), 0);
        Hold("", 0.5);
        Hold("F", 0.1);
        Hold("", 2.5);
        Hold("W", 3);
        Camera.Object.Destroy();
        var side = TestGround.AddCamera(40);
        Hold("Space", 0.7);
        var place = bike.Vehicle.Transform.Position;
        side.Transform.Position = place + new Vector3(2.6f, 2.4f, 3);
        side.Transform.LookAt(place + new Vector3(-0.6f, 0, -3));
        Stage.Step();
        var rider = Graphics.Read();
        side.Transform.Position = new Vector3(aside + 1.6f, 1.8f, grass + 2.4f);
        side.Transform.LookAt(new Vector3(aside - 0.4f, 0, grass - 0.6f));
        Stage.Step();
        return Sheet.Of([rider, Graphics.Read()], 2);

        void Hold(string keys, double seconds)
        {
            // Splits the time into slices of at most 0.25, so 0.7 becomes 0.25, 0.25 and 0.2. A
            // rest of 0.01 or less is dropped.
            for (var left = seconds; left > 0.01; left -= 0.25)
            {
                // Asked again for each slice, because the player gets on the bike between calls.
                bike.Tell(player.FsmComp.CurrentState is SeatedStateBase ? 1ul : 0);
                TestGround.Hold(keys, Math.Min(left, 0.25));
            }
        }
    }
}
