/*
 * Follows a walker with the camera code and checks where the camera stands and looks after exact
 * numbers of frames. The clock, the loop, the managers and the list of logged messages are static
 * and set up once by Start; every test gets its own target, which the constructor moves into place
 * and lets the third-person camera settle on. Tests place boxes as obstacles, feed pointer input
 * with Look and pass time with Step, 0.02 s a frame unless stated. Dispose leaves the camera mode,
 * destroys the objects and fails the test if anything was logged.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Assets;
using Engine.Cameras;
using Engine.Drawing;
using Engine.Input;
using Engine.Physics;
using EngineTests;
using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace GameTests;

/// <summary>Tests the camera with its standard settings, without any designers' files.</summary>
public sealed class CameraTests : IDisposable
{
    static readonly ManualClock clock = new();
    static readonly GameLoop loop;
    /// <summary>
    /// Collects the text of each log message, whatever its kind. The list isn't cleared, so Dispose
    /// also sees messages from earlier tests.
    /// </summary>
    static readonly List<string> faults = [];

    readonly Transform target = new SceneObject("walker").Transform;
    readonly List<SceneObject> things = [];

    static CameraTests() => loop = Start();

    public CameraTests()
    {
        CameraControlBridge.IsUse = true;
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        // The target has to stand in its place before it's handed over. The 60 frames, 1.2 s, let
        // the camera come to rest, because many tests compare with this position.
        target.Position = new Vector3(0, 1.5f, 0);
        CameraManager.SwitchTarget(target, false, true);
        Step(60);
    }

    /// <summary>
    /// Looked up at each use, since a mode may bring another camera. With CameraMode.None there is
    /// no main camera, so this can't be read then.
    /// </summary>
    static Transform Eye => Camera.Main!.Transform;

    public void Dispose()
    {
        // The mode ends before its target is destroyed. The faults are checked last, so messages
        // logged during the cleanup also count.
        CameraManager.SwitchCameraMode(CameraMode.None);
        FilmedPlayer.Vehicle = null;
        foreach (var thing in things)
            thing.DestroyNow();
        target.Object.DestroyNow();
        Assert.Empty(faults);
    }

    /// <summary>A film begins while the camera is at the player's head. Meanwhile he takes off his hat and picks up a cup.</summary>
    [Theory]
    [InlineData("near", "film"), InlineData("film", "near")]
    public void A_player_is_visible_again_when_no_reason_to_hide_him_is_left(string first, string last)
    {
        var hat = new SceneObject("hat", target).Add<MeshRenderer>();
        var shadows = new SceneObject("feet", target).Add<Veyra.Stage.Avatar.StandsOnGround>();
        var body = new Veyra.World.Player.HiddenBody(target.Object);
        body.Set("near", true);
        body.Set("film", true);
        // The hat's object stays inactive to the end, so the last assertion looks at the
        // renderer's own switch. The cup is added while the body is hidden, and Refresh must hide
        // it too.
        hat.Object.IsActive = false;
        var cup = new SceneObject("cup", target).Add<MeshRenderer>();
        body.Refresh();
        body.Set(first, false);
        Assert.False(hat.IsEnabled || cup.IsEnabled || shadows.IsEnabled);
        body.Set(last, false);
        Assert.True(hat.IsEnabled && cup.IsEnabled && shadows.IsEnabled);
    }

    [Fact]
    public void The_camera_turns_with_the_mouse_in_the_next_frame()
    {
        var yaw = Eye.WorldAngles.Y;
        Look(100, 0);
        Step();
        var turned = Angles.Difference(yaw, Eye.WorldAngles.Y);
        Step(60);
        // The first frame must do at least half of the whole turn, so the smoothing isn't felt as
        // a delay, and mustn't overshoot.
        Assert.InRange(turned / Angles.Difference(yaw, Eye.WorldAngles.Y), 0.5f, 1);
        Look(801, 0);
        Step(60);
        Assert.InRange(Angles.Difference(yaw, Eye.WorldAngles.Y), 9, 13);
    }

    /// <summary>Helps players with a gamepad or a touch screen.</summary>
    [Fact]
    public void The_view_turns_more_slowly_while_the_crosshair_is_on_an_enemy()
    {
        var free = Turned();
        EventManager.SendEvent(CameraEvents.SwitchAimAssist, true);
        Assert.InRange(Turned() / free, 0.2f, 0.7f);
        EventManager.SendEvent(CameraEvents.SwitchAimAssist, false);
        Assert.Equal(free, Turned(), 0.1f);

        static float Turned()
        {
            var yaw = Eye.WorldAngles.Y;
            Look(100, 0);
            Step(60);
            return Angles.Difference(yaw, Eye.WorldAngles.Y);
        }
    }

    [Fact]
    public void A_runner_keeps_his_place_in_the_picture_at_any_frame_rate()
    {
        var distances = new List<float>();
        for (var i = 0; i < 200; i++)
        {
            // Every third frame is five times as long. The runner keeps to 5 m/s in either case,
            // 0.3 m or 0.06 m a frame; smoothing that ignored the frame's length would make the
            // distance pulse.
            var seconds = i % 3 == 0 ? 0.06f : 0.012f;
            target.Position += new Vector3(0, 0, 5 * seconds);
            Step(1, seconds);
            distances.Add(Vector3.Distance(Eye.Position, target.Position));
        }
        Assert.InRange(distances.Skip(150).Max() - distances.Skip(150).Min(), 0, 0.005f);
    }

    /// <summary>Tests the player's own camera, and the mode that is used before the player has entered the world.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_camera_never_enters_a_wall_or_loses_the_player(bool isUse)
    {
        // The constructor has already entered the mode with IsUse set, so it's left and entered
        // again for the other value to count.
        CameraManager.SwitchCameraMode(CameraMode.None);
        CameraControlBridge.IsUse = isUse;
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        CameraManager.SwitchTarget(target, false, true);
        Step(60);
        // The room is 3 m wide, and the player runs along its walls.
        for (var side = 0; side < 4; side++)
        {
            // Each box is 1 m thick and 2 m from the middle, so the inner faces are at 1.5. Boxes
            // aren't rotated; the odd sides swap width and depth instead.
            var outside = Vector3.Transform(new Vector3(0, 0, 2), Quaternion.CreateFromAxisAngle(Vector3.UnitY, side * MathF.PI / 2));
            Box(outside + new Vector3(0, 1.5f, 0), side % 2 == 0 ? new Vector3(5, 16, 1) : new Vector3(1, 16, 5));
        }
        for (var i = 0; i < 400; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 0.05f);
            // A circle of radius 2 clamped to 1.1 becomes a run along the walls and into the
            // corners, 0.4 m from their faces.
            target.Position = new Vector3(Math.Clamp(sin * 2, -1.1f, 1.1f), 1.5f, Math.Clamp(cos * 2, -1.1f, 1.1f));
            Look(i % 90 < 45 ? 40 : -25, i % 50 < 25 ? 6 : -6);
            Step();
            Assert.InRange(MathF.Max(MathF.Abs(Eye.Position.X), MathF.Abs(Eye.Position.Z)), 0, 1.4f);
            var way = target.Position - Eye.Position;
            // Nearer than 0.6 m, the player needn't be in front of the camera; otherwise the dot
            // product must be positive.
            Assert.True(way.Length() < 0.6f || Vector3.Dot(way, Eye.Forward) > 0);
        }
    }

    /// <summary>A player who runs sideways is soon seen from behind; one who runs towards the camera keeps facing it.</summary>
    [Theory]
    [InlineData(90, 90)]
    [InlineData(180, 0)]
    public void On_touch_screens_the_camera_turns_behind_a_runner(float way, float yaw)
    {
        TPSCameraController.Instance.CurrentCameraConfig = new TpsCameraConfig { EnableAutoRotator = true, AutoRotateTime = 1 };
        target.WorldAngles = new Vector3(0, way, 0);
        Look(0, 0.01f);
        for (var i = 0; i < 600; i++)
        {
            target.Position += target.Forward * 0.08f;
            Step();
            // 41 frames are 0.82 s, less than the AutoRotateTime of 1, so the camera must not have
            // turned yet. An integer as the last argument means decimal places, a float a
            // tolerance.
            if (i == 40)
                Assert.Equal(0, Eye.WorldAngles.Y, 1);
        }
        Assert.Equal(yaw, Eye.WorldAngles.Y, 5f);
    }

    /// <summary>The player steps off a platform, and its edge comes between him and the camera.</summary>
    [Fact]
    public void The_camera_glides_to_a_player_who_drops_behind_an_edge()
    {
        // The platform's top is at 0 and ends at Z 0; the ground beyond is at -2.5. The target is
        // carried 1.5 above the floor, so it comes to rest near -1.
        Box(new Vector3(0, -1.5f, -5), new Vector3(10, 3, 10));
        Box(new Vector3(0, -3, 5), new Vector3(10, 1, 10));
        target.Position += new Vector3(0, 0, 0.3f);
        Step(60);
        var fall = 0f;
        var furthest = 0f;
        var before = Eye.Position;
        for (var i = 0; i < 100; i++)
        {
            // Adds 0.5 m/s a frame while he falls and sets the speed to 0 once he's down. The
            // first frame moves him 0.01 m; after 22 frames he has dropped 2.53 m, from 1.5 to
            // -1.03.
            fall += target.Position.Y > -1 ? 25 * 0.02f : -fall;
            target.Position += new Vector3(0, -fall * 0.02f, i < 20 ? 0.04f : 0);
            Step();
            furthest = Math.Max(furthest, Vector3.Distance(before, Eye.Position));
            before = Eye.Position;
        }
        Assert.InRange(Eye.Position.Z, -1.5f, target.Position.Z);
        Assert.False(PhysicsWorld.Ray(Eye.Position, target.Position - Eye.Position, out _, 5, Layers.All, TriggerRule.Ignore),
            "The edge hides the player.");
        // The largest step of a single frame: at most 0.5 m, so the camera doesn't jump, and at
        // least 0.1 m, so it did have to hurry.
        Assert.InRange(furthest, 0.1f, 0.5f);
    }

    /// <summary>The player passes a low obstacle such as a car, and the corner of a house.</summary>
    [Theory]
    [InlineData(1.5f)]
    [InlineData(9)]
    public void The_camera_stays_behind_a_player_who_runs_closely_past_an_obstacle(float height)
    {
        Box(new Vector3(1, height / 2, 0), new Vector3(2, height, 4));
        var forward = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, 20, 0)));
        target.WorldAngles = new Vector3(0, 20, 0);
        // Half of the run of 100 × 0.08 = 8 m lies before the box's corner, which he passes at
        // 0.32 m from the side at X 0.
        target.Position = new Vector3(-0.32f, 1.5f, 2) - forward * 4;
        CameraManager.SwitchTarget(target, false, true);
        Step(60);
        var before = Eye.Position;
        for (var i = 0; i < 100; i++)
        {
            target.Position += forward * 0.08f;
            Step();
            Assert.InRange(Vector3.Distance(before, Eye.Position), 0, 0.4f);
            Assert.InRange(Vector3.Distance(target.Position, Eye.Position), 1.5f, 5);
            before = Eye.Position;
        }
    }

    /// <summary>The player backs to a wall and looks ahead, up or down. An opponent who stands there must be in the picture.</summary>
    [Theory]
    [InlineData(0.3f, 8)]
    [InlineData(0.3f, -30)]
    [InlineData(0.3f, 50)]
    [InlineData(0.7f, 8)]
    [InlineData(1.2f, 8)]
    public void Only_the_player_turns_the_view_before_a_wall(float gap, float pitch)
    {
        const float wall = -3.5f;
        Box(new Vector3(0, 2, wall - 0.5f), new Vector3(20, 5, 1));
        TPSCameraController.Instance.Turn(pitch - TPSCameraController.Instance.Pitch, 0);
        Step(60);
        var view = Eye.WorldAngles;
        while (target.Position.Z > wall + gap)
        {
            target.Position -= new Vector3(0, 0, 0.05f);
            Step();
            Assert.Equal(0, Vector3.Distance(view, Eye.WorldAngles), 0.01f);
            // The wall's face is at -3.5, so the camera has to stay between it and the player,
            // though he backs up to 0.3 m from it.
            Assert.InRange(Eye.Position.Z, wall, target.Position.Z);
        }
        Step(150);
        Assert.Equal(0, Vector3.Distance(view, Eye.WorldAngles), 0.01f);
        // With a nearly level view only: at -30 or 50 degrees, an opponent 1.2 m ahead may lie
        // outside the picture.
        if (pitch == 8)
            Assert.InRange(AngleTo(target.Position + new Vector3(0, 0, 1.2f)), 0, Camera.Main!.FieldOfView / 2);
    }

    /// <summary>The trunk stands at this share of the distance from the player to the camera.</summary>
    [Theory]
    [InlineData(0.7f)]
    [InlineData(0.85f)]
    [InlineData(0.97f)]
    public void No_trunk_hides_the_player(float share)
    {
        var before = Eye.Position;
        Box(Vector3.Lerp(target.Position, before, share), new Vector3(0.3f, 6, 0.3f), "Sundries");
        Step(90);
        // The camera may step aside, but its place along Z must stay, so it can't just move in
        // front of the trunk. The sweep uses a sphere because a ray could slip past an edge that
        // still covers part of the player.
        Assert.Equal(before.Z, Eye.Position.Z, 0.1f);
        Assert.False(PhysicsWorld.SweepSphere(Eye.Position, 0.15f, target.Position - Eye.Position, out _, 3));
    }

    /// <summary>A car stands close behind the player. Over its roof only the head would be visible.</summary>
    [Fact]
    public void No_car_hides_the_body_before_it()
    {
        // The roof is at 1.9 m, above the target's 1.5, and the side towards the player is at Z
        // -1.6. The body is tested 0.4 m below the target, so a look over the roof isn't enough,
        // and the expected distance is short.
        Box(new Vector3(0, 0.95f, -2.5f), new Vector3(4, 1.9f, 1.8f));
        Step(150);
        var body = target.Position - Vector3.UnitY * 0.4f;
        Assert.False(PhysicsWorld.SweepSphere(Eye.Position, 0.05f, body - Eye.Position, out _, Vector3.Distance(Eye.Position, body)));
        Assert.InRange(Vector3.Distance(Eye.Position, target.Position), 0.8f, 2);
    }

    [Fact]
    public void Looking_around_while_walking_allocates_nothing()
    {
        Box(new Vector3(0, 1, -2), new Vector3(4, 4, 0.3f));
        // The first walk lets code be compiled and buffers grow; only the second is measured. Its
        // 300 frames are three trips of 4 m forth and back, with a wall behind him, so collision
        // handling is measured as well.
        Walk(200);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Walk(300);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Walk(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                target.Position += new Vector3(0, 0, i % 100 < 50 ? 0.08f : -0.08f);
                Look(i % 20 - 10, 1);
                Step();
            }
        }
    }

    /// <summary>
    /// The camera stays behind a car that reverses a little. It doesn't turn behind a driver who gets out: on foot, the view is his own.
    /// </summary>
    [Fact]
    public void The_camera_looks_ahead_only_while_driving()
    {
        var car = new Car(target);
        FilmedPlayer.Vehicle = car;
        CameraManager.SwitchCameraMode(CameraMode.Vehicle);
        CameraManager.SwitchTarget(target, false, true);
        Step(200);
        // For the first 2 s in reverse the view must stay; then it turns round within the 600
        // frames, 12 s.
        car.IsForwardMove = false;
        Step(100);
        Assert.Equal(0, Eye.WorldAngles.Y, 1f);
        var (yaw, pace) = (Eye.WorldAngles.Y, 0f);
        for (var i = 0; i < 600; i++)
        {
            Step();
            var turned = MathF.Abs(Angles.Difference(yaw, Eye.WorldAngles.Y));
            // Here pace is still the turn of the previous frame, so the limit of 0.3 applies to
            // the gain: the turn has to set in gradually, but may end at any rate.
            Assert.True(turned - pace < 0.3f, $"The camera turns by {turned} degrees at once.");
            (yaw, pace) = (Eye.WorldAngles.Y, turned);
        }
        Assert.Equal(180, Angles.Wrap(yaw), 10f);

        FilmedPlayer.Vehicle = null;
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        target.WorldAngles = new Vector3(0, 90, 0);
        Step(150);
        Assert.Equal(yaw, Eye.WorldAngles.Y, 1f);
    }

    [Fact]
    public void The_camera_stays_behind_the_car_under_an_awning()
    {
        FilmedPlayer.Vehicle = new Car(target);
        CameraManager.SwitchCameraMode(CameraMode.Vehicle);
        CameraManager.SwitchTarget(target, false, true);
        Step(100);
        var away = Vector3.Distance(Eye.Position, target.Position);
        // Hangs at the camera's own height and reaches from X -0.5 to 2.5, so it covers the
        // camera's way on X 0. Coming closer by more than 0.5 m would fail.
        Box(new Vector3(1, Eye.Position.Y, 0), new Vector3(3, 0.4f, 40));
        Step(100);
        Assert.InRange(Vector3.Distance(Eye.Position, target.Position), away - 0.5f, away);
    }

    [Fact]
    public void Every_camera_mode_works_and_ends_cleanly()
    {
        FilmedPlayer.Vehicle = new Car(target);
        foreach (var mode in Enum.GetValues<CameraMode>())
        {
            CameraManager.SwitchCameraMode(mode);
            CameraManager.SwitchTarget(target, true, false);
            EventManager.SendEvent(CameraEvents.SetCameraMoveDirection, new Vector2(1, 0));
            Step(90);
            Assert.Equal(mode != CameraMode.None, Camera.Main != null);
        }
        // The mask is checked after the modes have all been used, so a mode that hid layers must
        // have given them back.
        Assert.Equal(Layers.All, CameraManager.CameraKit.RigBrain.Output.CullingMask);
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        Step(60);
        Assert.InRange(Vector3.Distance(Eye.Position, target.Position), 3, 5);
    }

    /// <summary>
    /// A clip of the timeline switches to the camera with the clip's name, which must be below the object "VCams" of the used thing. It
    /// does so only if the local player uses the thing.
    /// </summary>
    [Theory]
    [InlineData(EntityType.Player, "VCams", true)]
    [InlineData(EntityType.Ped, "VCams", false)]
    [InlineData(EntityType.Player, "Others", false)]
    public void Only_the_local_players_interaction_moves_the_camera(EntityType type, string cameras, bool isFilmed)
    {
        var partner = Add("partner", EntityType.NetObject);
        partner.SetNetId(70);
        var close = new SceneObject("Close", new SceneObject(cameras, partner.Transform).Transform, active: false).Add<VirtualCamera>();
        // The clip is called "Close" like the camera's object, while its asset says "shot", so
        // only the clip's name can lead to the camera. The thing used is found by its net id, 70.
        Veyra.Base.Authored.FlagData.TimelineDB[9] = new TimelineAsset
        {
            Tracks = [new CameraTrack { Name = "Camera",
                Clips = [new TimelineClip { Name = "Close", Length = 0.5f, Asset = new CameraShotAsset { camera = "shot" } }] }],
        };
        var person = Add("person", type);
        person.Object.Add<TimelinePlayer>();
        person.AddComp<Interaction>()!.Play(9, 70);
        // 0.1 s lies inside the clip of 0.5 s; the 60 frames that follow go beyond its end, and
        // the camera must be released.
        Step(5);
        Assert.Equal(isFilmed, ReferenceEquals(close, VirtualCamera.Live));
        Step(60);
        Assert.NotSame(close, VirtualCamera.Live);

        Person Add(string name, EntityType type)
        {
            var made = new SceneObject(name).Add<Person>();
            made.Type = type;
            things.Add(made.Object);
            return made;
        }
    }

    /// <summary>In the open, the camera above the killer is 9 m up, and the one in front of him 2.5 m away.</summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 0)]
    [InlineData(true, 1.5f)]
    public void The_killer_is_shown_from_inside_the_room(bool hasCeiling, float wall)
    {
        var killer = new SceneObject("killer");
        things.Add(killer);
        killer.Transform.Position = new Vector3(20, 0, 0);
        // The ceiling's underside is at 4 and the wall's near face at Z = wall, which gives the
        // limits used below.
        if (hasCeiling)
            Box(new Vector3(20, 4.5f, 0), new Vector3(20, 1, 20));
        if (wall > 0)
            Box(new Vector3(20, 2, wall + 0.5f), new Vector3(20, 4, 1));
        CameraManager.Death.SetMurderer(killer.Transform);
        CameraManager.SwitchCameraMode(CameraMode.Death);
        // Looks every 0.6 s for 6 s. The wall counts only from the fifth look on, when 3 s have
        // passed.
        for (var i = 0; i < 10; i++)
        {
            Step(30);
            if (hasCeiling)
                Assert.True(Eye.Position.Y < 4);
            if (wall > 0 && i > 3)
                Assert.True(Eye.Position.Z < wall);
        }
        Assert.Equal(hasCeiling, Eye.Position.Y < 8);
        CameraManager.Death.SetMurderer(null);
    }

    [Fact]
    public void The_camera_glides_to_a_shop_and_back()
    {
        var before = Eye.Position;
        CameraManager.SetDefaultBlend(1, BlendStyle.Linear);
        CameraManager.SwitchCameraMode(CameraMode.DefaultStore);
        var store = (DefaultStoreMode)CameraManager.CurrentModeImpl!;
        store.MoveCamera(before + new Vector3(10, 0, 0), Quaternion.Identity, 40);
        // 25 frames are half of the 1 s blend, so a linear glide has covered about 5 of the 10 m.
        // After 55 frames it's over.
        Step(25);
        Assert.InRange(Eye.Position.X - before.X, 4, 6);
        Step(30);
        Assert.Equal(10, Eye.Position.X - before.X, 3);
        store.SetRotationCenter(Eye.Position + Vector3.UnitZ);
        store.SetHorizontalAngleLimits(-20, 20);
        store.OnReceiveCameraInput(new Vector2(5000, 0));
        Step();
        Assert.Equal(20, Eye.WorldAngles.Y, 2);
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        Step(60);
        Assert.Equal(0, Vector3.Distance(before, Eye.Position), 2);
        // A telescope uses the same camera, so the way back must not jump either.
        CameraManager.SwitchCameraMode(CameraMode.Fixed);
        ((FixedMode)CameraManager.CurrentModeImpl!).InitFixedCamera(Camera.Main!.Transform.Parent!, -60, 60, -80, 80);
        Step(60);
        var telescope = Eye.Position;
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        Step(2);
        Assert.InRange(Vector3.Distance(telescope, Eye.Position), 0.001f, 0.3f);
    }

    /// <summary>While the player looks through a scope, he can't jump. He enters a shop like this, and lowers the gun there.</summary>
    [Fact]
    public void Nobody_looks_through_a_scope_after_another_view()
    {
        var shown = new List<bool>();
        EventManager.Subscribe(CameraEvents.ToggleAdsModeAim, shown.Add);
        Sights(true);
        Assert.False(InputManager.PlayerControls.PlayerMovement.Jump.IsEnabled);
        CameraManager.SwitchCameraMode(CameraMode.DefaultStore);
        // The sights are lowered while the shop's mode is active. The list must hold one true and
        // one false, so the end is reported only once, whether the shop or the lowered gun caused
        // it.
        Sights(false);
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        EventManager.Unsubscribe(CameraEvents.ToggleAdsModeAim, shown.Add);
        Assert.True(InputManager.PlayerControls.PlayerMovement.Jump.IsEnabled);
        Assert.Equal([true, false], shown);

        static void Sights(bool isUsed)
        {
            FilmedPlayer.Weapon = new FilmedWeapon { IsRanged = true, IsDownSights = isUsed, AdsId = 1 };
            EventManager.SendEvent(CameraEvents.ToggleAdsMode, isUsed);
        }
    }

    [Fact]
    public void The_view_in_a_telescope_and_a_shop_is_limited()
    {
        CameraManager.SwitchCameraMode(CameraMode.Fixed);
        InputManager.EnterMode<TelescopeMode>();
        ((FixedMode)CameraManager.CurrentModeImpl!).InitFixedCamera(Camera.Main!.Transform.Parent!, -60, 60, -80, 80);
        for (var i = 0; i < 50; i++)
        {
            Look(200, 100);
            Devices.Feed(new InputEvent(InputKind.Wheel) { Amount = new Vector2(0, 1) });
            Step();
        }
        // The input exceeds the limits many times over. Yaw stops at 80, and 300 stands for a
        // pitch of -60, since WorldAngles counts within a full turn; 50 wheel steps bring the
        // field of view to 6.
        Assert.Equal((80, 300, 6),
            (MathF.Round(Eye.WorldAngles.Y), MathF.Round(Eye.WorldAngles.X), MathF.Round(Camera.Main!.FieldOfView)));
        InputManager.ExitMode<TelescopeMode>();

        CameraManager.SwitchCameraMode(CameraMode.CoffeeShop);
        CameraManager.SwitchTarget(target, true, false);
        EventManager.SendEvent(CameraEvents.SetCameraMoveDirection, new Vector2(1, 0));
        Step(30);
        Assert.False(CameraManager.CameraKit.TargetSwitchDone);
        Step(200);
        Assert.Equal(180 + 35, Eye.WorldAngles.Y, 1);
    }

    /// <summary>
    /// The range is from 0 up to, but not including, 360: 360 itself gives 0, and 725 - 2 × 360 =
    /// 5.
    /// </summary>
    [Theory]
    [InlineData(-30, 330)]
    [InlineData(360, 0)]
    [InlineData(-360, 0)]
    [InlineData(725, 5)]
    public void Angles_are_brought_into_a_full_turn(float angle, float normal) =>
        Assert.Equal(normal, CameraMath.NormalizeAngleTo360(angle), 0.001f);

    /// <summary>The camera looks past a target 5 m ahead of it, or straight at one that is nearer than the wanted distance aside.</summary>
    [Theory]
    [InlineData(3, 0, 2.4f, 3.2f)]
    [InlineData(-3, 1, -3, 4)]
    [InlineData(6, 1, 0, 5)]
    public void A_camera_in_a_fixed_place_looks_past_its_target(float aside, float behind, float x, float z)
    {
        // Seen from above, the camera is 5 m from the target. With 3 aside, the line of sight runs
        // 4 m to the point nearest the target: 2.4² + 3.2² = 4², and 4² + 3² = 5². A behind of 1
        // adds a metre, giving (-3, 4). An aside of 6 is more than 5, so the pivot is above the
        // target itself. The height is the target's 1 plus 0.5; the camera's 4 doesn't count.
        var pivot = CameraMath.CalcPivotPosition(new Vector3(1, 1, 7), new Vector3(aside, 0.5f, behind), new Vector3(1, 4, 2));
        Assert.Equal(0, Vector3.Distance(new Vector3(1 + x, 1.5f, 2 + z), pivot), 0.001f);
    }

    [Fact]
    public void Camera_curves_reverse_and_first_person_objects_come_back()
    {
        // 3 is halfway from 1 to 5; squared, that is 0.25, and 2 + 0.25 × (18 - 2) = 6.
        Assert.Equal(6, CameraHelper.InterpolatePolynomial(3, 1, 2, 5, 18, 2), 0.001f);
        // The reversed curve is 1 - f(1 - x). At 0.3 this is 1 - f(0.7), and f(0.7) on the
        // straight line from 0.1 to 1 is 0.46, hence 0.54.
        var reversed = CameraHelper.GenerateReverseCurve(new Curve([new(0, 0), new(0.5f, 0.1f), new(1, 1)]));
        Assert.Equal((0, 0.9f, 0.54f), (reversed.Evaluate(0), reversed.Evaluate(0.5f), MathF.Round(reversed.Evaluate(0.3f), 2)));
        var hand = new SceneObject("hand", target) { Layer = Layers.Find("Player") };
        var cup = new SceneObject("cup", hand.Transform) { Layer = Layers.Find("Player") };
        CameraHelper.SetObjectToFirstPersonObject(hand);
        Assert.Equal(Layers.Find(CameraHelper.FirstPersonLayerName), cup.Layer);
        CameraHelper.ResetObjectFromFirstPersonObject(hand);
        Assert.Equal((Layers.Find("Player"), Layers.Find("Player")), (hand.Layer, cup.Layer));
    }

    [Fact]
    public void A_shake_leaves_the_camera_in_its_place()
    {
        // Waits until earlier movements have ended.
        Step(300);
        var before = Eye.Position;
        var isOver = false;
        var wave = new ShakeData { magnitude = 0.05f, speed = 30 };
        CameraManager.ShakeCamera(new CameraShakerConfig { enablePositionYShake = true, positionYShakeData = wave }, () => isOver = true);
        // Visible after 0.1 s and over by 0.5 s, when the callback has run and the height is the
        // old one to four decimals.
        Step(5);
        Assert.NotEqual(before.Y, Eye.Position.Y, 3);
        Step(20);
        Assert.True(isOver);
        Assert.Equal(before.Y, Eye.Position.Y, 4);
    }

    [Fact]
    public void The_camera_shakes_while_something_heavy_is_near()
    {
        var before = Eye.Position.Y;
        var truck = new SceneObject("truck");
        things.Add(truck);
        EventManager.SendEvent(CameraEvents.AddVibrateSource, truck.Transform);
        Step(4);
        Assert.NotEqual(before, Eye.Position.Y, 3);
        // The source isn't removed, just moved 100 m away, and the shaking has to stop by distance
        // within two frames.
        truck.Transform.Position = new Vector3(100, 0, 0);
        Step(2);
        Assert.Equal(before, Eye.Position.Y, 4);
    }

    /// <summary>
    /// Turns the sign of Y round: a positive y arrives as a negative pointer movement and moves the
    /// pitch towards its lower limit.
    /// </summary>
    static void Look(float x, float y) => Devices.Feed(new InputEvent(InputKind.PointerMove) { Amount = new Vector2(x, -y) });

    static void Step(int frames = 1, float seconds = 0.02f)
    {
        for (var i = 0; i < frames; i++)
        {
            // Input fed before this call takes effect in the coming step, so tests call Look first
            // and Step afterwards.
            Devices.BeginFrame();
            clock.Advance(seconds);
            loop.Step();
        }
    }

    void Box(Vector3 center, Vector3 size, string layer = "Default")
    {
        var box = new SceneObject("box") { Layer = Layers.Find(layer) };
        box.Transform.Position = center;
        box.Add<BoxCollider>().Size = size;
        things.Add(box);
    }

    static GameLoop Start()
    {
        // The position in the list becomes the layer's number, so Default is 0, while the tests
        // look layers up by name.
        string[] layers =
            ["Default", "Grounds", "Bridges", "SmallBuildings", "Bricks", "NpcCar", "Car", "RemoteCar", "Player", "Npc", "Sundries",
                "PlayerBones", "Ped", "Audio", "Water", "FirstPersonObjects", "UI"];
        for (var i = 0; i < layers.Length; i++)
            Layers.Define(i, layers[i]);
        var content = new MemoryAssets();
        content.Add("Prefab/PostProcessing/Clouds.prefab", "template", """{ "name": "Clouds" }""");
        AssetStore.Open("Content", content);
        ConfigLoader.RegLoader(static _ => []);
        // Attached before the managers are created, so what they log at the start counts too.
        Log.Written += static (_, text, _) => faults.Add(text);
        var made = new GameLoop(clock);
        PhysicsWorld.RunIn(made);
        Animations.RunIn(made);
        InputManager.CreateInstance().Forget();
        Tween.CreateInstance().Forget();
        CameraManager.CreateInstance().Forget();
        CameraControlBridge.LoadConfig().Forget();
        return made;
    }

    sealed class Interaction : TimelineComp;

    sealed class Person : NetEntity
    {
        internal EntityType Type;

        public override EntityType EntityType => Type;
    }

    /// <summary>
    /// A car that reports 8 m/s along Z without moving. It shares the target's transform, and only
    /// IsForwardMove changes, so the tests see the camera's reaction to the direction alone.
    /// </summary>
    sealed class Car(Transform transform) : IFilmedVehicle
    {
        public Transform Transform => transform;

        public int ConfigId => 0;

        public float Speed => 30;

        public Vector3 Velocity => new(0, 0, 8);

        public bool IsForwardMove { get; set; } = true;

        public float Yaw => 0;

        public BoxCollider? CoverCollider => null;
    }

    /// <summary>Returns the angle in degrees between the middle of the picture and a place.</summary>
    float AngleTo(Vector3 place) =>
        MathF.Acos(Vector3.Dot(Vector3.Normalize(place - Eye.Position), Eye.Forward)) * Angles.ToDegrees;
}
