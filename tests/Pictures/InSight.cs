using City;
using City.Houses;
using City.Rooms;
using Engine.Assets;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>
/// The player walks by keys in tight places and looks into eight directions at each. Half a second later head and chest must be visible.
/// </summary>
public abstract class InSight
{
    const int Width = 480, Height = 270;

    /// <summary>Share of the pixels round head or chest that must show the player.</summary>
    const float Visible = 0.3f;

    /// <summary>Smallest sum of colour differences that counts as a change: brown hair is hardly darker than a wooden counter.</summary>
    const int Change = 4;

    /// <summary>Height of the player's hair above the ground in metres.</summary>
    const float Tallest = 1.75f;

    readonly List<string> hidden = [];

    [Fact]
    public void Head_and_chest_stay_in_view()
    {
        Stage.Open(Width, Height);
        Graphics.Daylight = Daylight.Noon;
        WalkAbout(PictureTest.BuildContent());
        Assert.True(hidden.Count == 0, string.Join('\n', hidden));
    }

    protected abstract void WalkAbout(string content);

    /// <summary>
    /// Walks a number of stretches, each with a heading in degrees relative to <paramref name="turn"/> and a duration in seconds. After
    /// each the player must be visible from eight directions, and with the view turned down.
    /// </summary>
    protected void Walk(string name, float turn, params (float Heading, double Seconds)[] steps)
    {
        foreach (var (heading, seconds) in steps)
        {
            Turn(turn + heading);
            TestGround.Hold("W", seconds);
            for (var view = 0; view < 360; view += 45)
            {
                Turn(turn + view);
                TestGround.Hold("", 0.5);
                var place = $"{name} at {TestGround.Player.Transform.Position:0.0}, view {view}";
                if (MathF.Abs(Angles.Difference(TPSCameraController.Instance.Yaw, turn + view)) > 1)
                    hidden.Add($"{place}: the view has turned by itself");
                Look(place);
            }
            Turn(turn + heading, 60);
            TestGround.Hold("", 0.5);
            Look($"{name} at {TestGround.Player.Transform.Position:0.0}, heading {heading}, from above");
            Turn(turn + heading, 8);
        }
    }

    static void Turn(float yaw, float pitch = 8)
    {
        var eyes = TPSCameraController.Instance;
        eyes.Turn(pitch - eyes.Pitch, Angles.Difference(eyes.Yaw, yaw));
    }

    /// <summary>
    /// Returns false, and keeps the picture, if the player can't be seen or the hair is cut off. At a wheel, the head is enough.
    /// </summary>
    protected bool Look(string place, bool isSeated = false)
    {
        var player = TestGround.Player;
        Stage.Step(1 / 60d);
        var with = Graphics.Read();
        var camera = Engine.Drawing.Camera.Main!;
        var head = player.AnimationComp.LayerPlayer.Bone("Head")!.Position + Vector3.UnitY * 0.1f;
        var (seenHead, seenChest) = (camera.WorldToScreen(head), camera.WorldToScreen(player.Transform.Position + Vector3.UnitY * 1.15f));
        player.SetHidden(hidden, true);
        Stage.Step(1 / 60d);
        var without = Graphics.Read();
        player.SetHidden(hidden, false);
        var (headShare, chestShare) = (Share(with, without, seenHead), Share(with, without, seenChest));
        var isCut = !isSeated && camera.WorldToScreen(player.Transform.Position + Vector3.UnitY * Tallest).Y > Height;
        if (!isCut && headShare >= Visible && (isSeated || chestShare >= Visible))
            return true;
        with.Save(Path.Combine(PictureTest.FindRoot(), "artifacts/pictures/InSight", $"{hidden.Count}.png"));
        hidden.Add($"{hidden.Count}: {place}: head {headShare:0.00}{(isCut ? " cut off" : "")}, chest {chestShare:0.00}, "
            + $"eye {camera.Transform.Position:0.0}");
        return false;
    }

    /// <summary>Returns the share of the pixels near a place that change when the player is drawn.</summary>
    static float Share(Picture with, Picture without, Vector3 place)
    {
        var radius = Math.Clamp((int)(0.08f / MathF.Max(place.Z, 0.1f) * Height), 2, 20);
        var (changed, all) = (0, 0);
        for (var x = (int)place.X - radius; x <= (int)place.X + radius; x++)
            for (var y = Height - (int)place.Y - radius; y <= Height - (int)place.Y + radius; y++, all++)
            {
                if (place.Z < 0 || x < 0 || y < 0 || x >= Width || y >= Height)
                    continue;
                var i = (y * Width + x) * 4;
                if (Math.Abs(with.Pixels[i] - without.Pixels[i]) + Math.Abs(with.Pixels[i + 1] - without.Pixels[i + 1])
                    + Math.Abs(with.Pixels[i + 2] - without.Pixels[i + 2]) >= Change)
                    changed++;
            }
        return (float)changed / all;
    }
}

/// <summary>Walks along the fronts of shops, and round a counter of each kind.</summary>
public class InSightInShops : InSight
{
    protected override void WalkAbout(string content)
    {
        AssetStore.Open("city", new ContentFolder(content));
        var plan = CityPlan.Make(1024);
        var counters = ShopRoom.Shops(plan).Select(static shop => shop.Place).ToList();
        var isOpen = false;
        foreach (var sign in new[] { "CLOTHES", "HAIR", "FURNITURE", "MARKET", "GUNS", "CARS" })
        {
            var house = plan.Houses.First(house => house.Sign == sign);
            var room = ShopRoom.PlaceIn(house);
            var front = room + Vector3.Transform(new Vector3(-1.4f, 0.1f, 1), Angles.ToRotation(new Vector3(0, house.Turn, 0)));
            if (!isOpen)
            {
                CityPicture.Open(front);
                TestGround.Enter(content, front);
                isOpen = true;
            }
            Put(front);
            Walk($"{sign} front", house.Turn, (180, 0.6), (90, 0.5), (90, 0.5), (270, 1.5));
            Put(counters.First(place => Vector3.Distance(place, room) < 12) + new Vector3(0, 0.1f, 0));
            Walk($"{sign} counter", house.Turn, (180, 0.3), (90, 0.7), (180, 0.7), (270, 0.7), (0, 0.5));
        }
    }

    static void Put(Vector3 place)
    {
        TestGround.WaitFor(SceneManager.Prepare(place));
        TestGround.Player.Motor.SetPositionAndRotation(place, Quaternion.Identity);
        TestGround.WaitFor(SceneManager.Settle(place));
        TestGround.Hold("", 1);
    }
}

/// <summary>Walks through the department store, below its signs and between its racks.</summary>
public class InSightInStore : InSight
{
    protected override void WalkAbout(string content)
    {
        var assets = AssetStore.Open("Content", new ContentFolder(content));
        assets.LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        assets.LoadNow("Scene/Store/Prefab/Store.prefab").Get<Template>()!.Instantiate();
        TestGround.Enter(content, new Vector3(0, 0.1f, -11.5f));
        Walk("store", 0, (0, 1), (90, 1), (0, 1), (0, 1), (270, 1), (270, 1), (180, 1), (270, 1), (0, 1.5), (0, 1.5), (90, 1.5), (90, 1.5));
    }
}

/// <summary>In a boat that is driven by all keys beside the wall of the quay.</summary>
public class InSightInBoat : InSight
{
    const int Boat = 11;

    protected override void WalkAbout(string content)
    {
        TestGround.Enter(content, new Vector3(35, 0.3f, -390));
        AssetStore.Default.LoadNow("Scene/City/Ground/City_Ground.prefab").Get<Template>()!.Instantiate();
        TestGround.Player.Motor.SetPositionAndRotation(new Vector3(35, 0.2f, -391.1f), Angles.ToRotation(new Vector3(0, 180, 0)));
        var boat = new ParkedCar(Boat, new Vector3(35, -1.5f, -393.2f), 90);
        Hold("F", 0.1);
        Hold("", 6);
        Assert.IsType<DrivingCarState>(TestGround.Player.FsmComp.CurrentState);
        for (var turn = 0; turn < 360; turn += 45)
            foreach (var keys in new[] { "S", "S A", "S D", "W A", "W D" })
            {
                var body = boat.Vehicle.rb;
                (body.Velocity, body.AngularVelocity) = (default, default);
                boat.Vehicle.Transform.SetPose(new Vector3(35, -1.5f, -396), Angles.ToRotation(new Vector3(0, turn, 0)));
                Hold("", 2.5);
                for (var i = 0; i < 16; i++)
                {
                    Hold(keys, 0.5);
                    Look($"{turn} {keys} after {i / 2f} s, {body.Position:0.0}, {boat.Vehicle.speed:0} km/h", isSeated: true);
                }
            }

        void Hold(string keys, double seconds)
        {
            for (var left = seconds; left > 0.01; left -= 0.25)
            {
                boat.Tell(TestGround.Player.FsmComp.CurrentState is SeatedStateBase ? 1ul : 0);
                TestGround.Hold(keys, Math.Min(left, 0.25));
            }
        }
    }
}
