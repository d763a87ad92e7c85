/*
 * Plays one continuous scene in which each step builds on the state left by the one before. The
 * player first leaves a zone that forbids calling cars, then gets into his own parked car below a
 * garage frame and opens the list of parts with a key. He tries on paint and a wing, whose effect
 * is read from the car's abilities, and leaves the list and drives away. The single picture is
 * taken in the middle, and the checks after it cover the camera, the removed wing and the drive.
 */
using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Play.Driving.Fitting;
using Veyra.Protocol;
using Veyra.World.Vehicles;
using Xunit;

namespace PicturesTests;

/// <summary>
/// The player can't call a car in a zone where nobody delivers it. Below a garage frame he tries other parts on his car. The sign of a
/// mission beside the car doesn't shine through the list of parts.
/// </summary>
public class TunedUp() : GroundPicture(300, 300, Asphalt)
{
    const ulong Role = 7;
    /// <summary>
    /// Van and Wing are both 7 but belong to different tables: Van is a kind of vehicle for
    /// ParkedCar, and Wing a key of VehicleAppendixMap, like Paint.
    /// </summary>
    const int Saloon = 1, Van = 7, Frame = 27, Paint = 10, Wing = 7;

    protected override void Build()
    {
        base.Build();
        // A raised pavement, 0.15 m high, that begins at x = 1.2, just beside the car at the
        // origin.
        TestGround.Box(new(51.2f, 0.075f, 0), new(100, 0.15f, 300), 0xD6C5AC);
        TestGround.Box(new(8, 3, 0), new(4, 6, 90), 0xD98E5F);
    }

    protected override Picture Take()
    {
        Camera.Object.Destroy();
        TestGround.Enter(content, new Vector3(-2.5f, 0.1f, -8));
        // Steps frame by frame with the interface updated, until the HUD has opened.
        for (var opening = PlayHud.Open(); !opening.IsCompleted;)
            Run(1 / 60d);
        var player = TestGround.Player;
        var self = new PlayerDataUpdate { EntityId = PlayHud.Self, BaseInfo = new HumanBaseInfo { RoleId = Role, Gender = 1 } };
        player.Data!.UpdateData(self);
        PlayHud.Tell(self);

        var calls = player.GetComp<GlobalDataComp>()!;
        var zone = new Engine.SceneObject("zone");
        zone.Transform.Position = player.Transform.Position;
        (zone.Add<Engine.Physics.BoxCollider>().IsTrigger, zone.Get<Engine.Physics.BoxCollider>()!.Size) = (true, new(4, 4, 4));
        zone.Add<CallVehicleData>();
        // The trigger is a cube of 4 m around the player, from z = -10 to -6. The player needs
        // some time inside it before the ban is checked.
        Run(1.5);
        Assert.False(calls.CheckCanCallCar());
        // At z = 0.5 he is 6.5 m outside the zone. The ban still holds after 0.5 s and is gone
        // after 1.3 s, so it ends with a delay.
        player.Motor.SetPosition(new Vector3(-2.5f, 0.1f, 0.5f));
        Run(0.5);
        Assert.False(calls.CheckCanCallCar());
        Run(0.8);
        Assert.True(calls.CheckCanCallCar());

        // The car's last argument is the player's own RoleId, which makes it his.
        var car = new ParkedCar(Saloon, new Vector3(0, 0.05f, 0), 0, Role);
        // The public garage offers to park the car. The frame below which it stands has the first key nevertheless.
        var parking = MuiUtil.AddInteractTip("Drive in", "UI/Signs/car.sign", static () => { });
        TestGround.PutThing(Frame, default);
        var ring = new Engine.SceneObject("ring");
        ring.Transform.Position = new Vector3(-1.4f, 0, 3.3f);
        var sign = UIManager.CreateWidget<HudMissionInfoWidget>();
        TestGround.WaitFor(sign);
        sign.Result!.SetMissionData(new() { missionName = "Mission" }, "100");
        TestGround.WaitFor(RingTrigger.ShowCard(ring, sign.Result));
        EventManager.SendEvent(DrivingEvents.PlayerGetOnCarInput);
        // Getting in takes a while, so this waits for the driving state, but at most 12 s.
        for (var time = 0.0; time < 12 && player.FsmComp.CurrentState is not DrivingCarState; time += 0.1)
            Run(0.1);
        // Stands in for the server's word: the player's status names the car, and the car is told
        // its driver.
        PlayHud.Tell(new PlayerDataUpdate
            { EntityId = PlayHud.Self, PersonStatus = new PersonStatusInfo { IsDriving = true, DriveVehicleId = car.Entity } });
        car.Tell(PlayHud.Self);
        Run(1);
        TestGround.Hold("G", 0.2, Engine.Interface.Roots.Update);
        Run(0.5);
        MuiUtil.ClearClientInteractTip(parking);
        Assert.True(UIManager.TryGetPanel<VehicleFittingPanel>(PanelEnum.VehicleFitting, out var panel));
        var parts = car.Vehicle.GetComp<VehicleAppendixComp>()!;
        panel!.Choose(ConfigLoader.VehicleAppendixMap[Paint]);
        Run(1);
        panel.Choose(ConfigLoader.VehicleAppendixMap[Wing]);
        Run(4);
        // Trying on the wing already changes the car's abilities, not just its looks.
        Assert.InRange(parts.Ability.DownForce, 1.1f, 1.3f);
        // Read before the van arrives, so the van isn't in the picture.
        var picture = Graphics.Read();

        // A van stands where the camera would show the front of the car from.
        var van = new ParkedCar(Van, new Vector3(-3.8f, 0.05f, 4.9f), 0);
        panel.Choose(ConfigLoader.VehicleAppendixMap[Paint]);
        Run(3);
        // The camera must have moved away from its usual place, which the van now fills.
        Assert.False(CameraPhysics.CheckPointWithinOrientedBoxCollider(van.Vehicle.CoverCollider!, Camera.Main!.Transform.Position));
        van.Remove();
        TestGround.Hold("Escape", 0.1, Engine.Interface.Roots.Update);
        TestGround.Hold("W", 1.5, Engine.Interface.Roots.Update);
        // Paint was chosen again and the list closed with Escape, so the wing's extra downforce is
        // gone and the factor is back at 1.
        Assert.Equal(1, parts.Ability.DownForce);
        Assert.InRange(car.Vehicle.speed, 8, 80);
        // The list of parts must not leave any layer hidden from the camera.
        Assert.Equal(Layers.All, Camera.Main!.CullingMask);
        return picture;

        static void Run(double seconds) => TestGround.Hold("", seconds, Engine.Interface.Roots.Update);
    }
}
