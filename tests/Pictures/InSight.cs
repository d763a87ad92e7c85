using City;
using City.Houses;
using City.Rooms;
using Engine.Assets;
using Engine.Physics;
using PicturesTests.Walking;
using Veyra.Base.Authored;
using Xunit;

namespace PicturesTests;

/// <summary>
/// The player walks by keys in tight places and looks into eight directions at each. A second later the picture must show exactly this
/// direction, from a free place, and not be covered by the player's head.
/// </summary>
public abstract class InSight
{
    const int Width = 480, Height = 270;

    /// <summary>Smallest sum of colour differences that counts as a change.</summary>
    const int Change = 12;

    /// <summary>Largest share of the picture that the player may cover.</summary>
    const float Covers = 0.35f;

    /// <summary>Distance in metres between camera and head from which the player must be drawn.</summary>
    const float Near = 0.8f;

    readonly List<string> faults = [];

    [Fact]
    public void The_view_is_free_in_tight_places()
    {
        Stage.Open(Width, Height);
        Graphics.Daylight = Daylight.Noon;
        WalkAbout(PictureTest.BuildContent());
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    protected abstract void WalkAbout(string content);

    /// <summary>
    /// Walks a number of stretches, each with a heading in degrees relative to <paramref name="turn"/> and a duration in seconds, and looks
    /// around after each, and once up and down.
    /// </summary>
    protected void Walk(string name, float turn, params (float Heading, double Seconds)[] steps)
    {
        foreach (var (heading, seconds) in steps)
        {
            Turn(turn + heading);
            TestGround.Hold("W", seconds);
            for (var view = 0; view < 360; view += 45)
                Look(name, turn + view, 8);
            Look(name, turn + heading, 60);
            Look(name, turn + heading, -30);
        }
    }

    static void Turn(float yaw, float pitch = 8)
    {
        var eyes = TPSCameraController.Instance;
        eyes.Turn(pitch - eyes.Pitch, Angles.Difference(eyes.Yaw, yaw));
    }

    private protected void Look(string name, float yaw, float pitch)
    {
        Turn(yaw, pitch);
        TestGround.Hold("", 1.2);
        Stage.Step(1 / 60d);
        var with = Graphics.Read();
        var player = TestGround.Player;
        var eye = Engine.Drawing.Camera.Main!.Transform;
        var place = $"{name} at {player.Transform.Position:0.0}, view {yaw}, {pitch}, eye {eye.Position:0.0}";
        if (MathF.Abs(Angles.Difference(eye.WorldAngles.Y, yaw)) > 1 || MathF.Abs(Angles.Difference(eye.WorldAngles.X, pitch)) > 1)
            Report(with, $"{place}: the view has turned by itself to {eye.WorldAngles:0}");
        var head = player.AnimationComp.LayerPlayer.FindHead()!.Value;
        var walls = Layers.Mask("Default", "Grounds", "Bridges", "SmallBuildings");
        if (PhysicsWorld.Ray(head, eye.Position - head, out _, Vector3.Distance(head, eye.Position), walls, TriggerRule.Ignore))
            Report(with, $"{place}: a wall is between the camera and the head");
        player.SetHidden(faults, true);
        Stage.Step(1 / 60d);
        var covered = Share(with, Graphics.Read());
        player.SetHidden(faults, false);
        if (covered > Covers)
            Report(with, $"{place}: the player covers {covered:0.00} of the picture");
        if (covered == 0 && pitch is > 0 and < 20 && Vector3.Distance(head, eye.Position) > Near)
            Report(with, $"{place}: the player isn't drawn");
    }

    /// <summary>Keeps the picture as <c>artifacts/pictures/InSight</c> with the number of the fault.</summary>
    protected void Report(Picture picture, string fault)
    {
        picture.Save(Path.Combine(PictureTest.FindRoot(), "artifacts/pictures/InSight", $"{faults.Count}.png"));
        faults.Add($"{faults.Count}: {fault}");
    }

    /// <summary>Returns the share of the pixels that differ, within a radius of a place or in the whole picture.</summary>
    protected static float Share(Picture with, Picture without, (Vector2 Place, int Radius)? around = null)
    {
        var ((left, top), (right, bottom)) = around is var (place, radius)
            ? (((int)place.X - radius, (int)place.Y - radius), ((int)place.X + radius + 1, (int)place.Y + radius + 1))
            : ((0, 0), (Width, Height));
        var changed = 0;
        for (var x = Math.Max(left, 0); x < Math.Min(right, Width); x++)
            for (var y = Math.Max(top, 0); y < Math.Min(bottom, Height); y++)
            {
                var i = (y * Width + x) * 4;
                if (Math.Abs(with.Pixels[i] - without.Pixels[i]) + Math.Abs(with.Pixels[i + 1] - without.Pixels[i + 1])
                    + Math.Abs(with.Pixels[i + 2] - without.Pixels[i + 2]) >= Change)
                    changed++;
            }
        return (float)changed / ((right - left) * (bottom - top));
    }
}

/// <summary>Walks along the fronts of shops and round a counter of each kind, and leans on the bar of the club.</summary>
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

        const int atBar = 4;
        var club = plan.Houses.First(static house => house.Sign == "CLUB");
        var (_, bar, turn) = ShopRoom.StandsIn("CLUB").First(static stand => stand.Kind == "BarPlace");
        Put(ShopRoom.PlaceIn(club) + Vector3.Transform(bar, Angles.ToRotation(new Vector3(0, club.Turn, 0))));
        TestGround.WaitFor(FlagData.Init());
        var player = TestGround.Player;
        player.Motor.SetPositionAndRotation(player.Transform.Position, Angles.ToRotation(new Vector3(0, club.Turn + turn, 0)));
        player.FsmComp.GetState<AnimationSynchInteractState>()!.Prepare(FlagData.InteractTransitionDB[atBar], 0);
        player.FsmComp.ChangeState<AnimationSynchInteractState>();
        TestGround.Hold("", 3);
        for (var view = 0; view < 360; view += 20)
            Look("bar", view, 8);
    }

    static void Put(Vector3 place)
    {
        TestGround.WaitFor(SceneManager.Prepare(place));
        TestGround.Player.Motor.SetPositionAndRotation(place, Quaternion.Identity);
        TestGround.WaitFor(SceneManager.Settle(place));
        TestGround.Settle();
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

/// <summary>In a boat that is driven by all keys beside the wall of the quay. The head of the driver must be visible.</summary>
public class InSightInBoat : InSight
{
    const int Boat = 11;

    /// <summary>Share of the pixels round the head that must show the player.</summary>
    const float Visible = 0.3f;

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
                    FindDriver($"{turn} {keys} after {i / 2f} s, {body.Position:0.0}, {boat.Vehicle.speed:0} km/h");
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

    void FindDriver(string place)
    {
        var player = TestGround.Player;
        Stage.Step(1 / 60d);
        var with = Graphics.Read();
        var head = Engine.Drawing.Camera.Main!.WorldToScreen(
            player.AnimationComp.LayerPlayer.Bone("Head")!.Position + Vector3.UnitY * 0.1f);
        player.SetHidden(this, true);
        Stage.Step(1 / 60d);
        var without = Graphics.Read();
        player.SetHidden(this, false);
        var radius = Math.Clamp((int)(0.08f / MathF.Max(head.Z, 0.1f) * with.Height), 2, 20);
        var share = head.Z < 0 ? 0 : Share(with, without, (new Vector2(head.X, with.Height - head.Y), radius));
        if (share < Visible)
            Report(with, $"{place}: {share:0.00} of the head is visible");
    }
}
