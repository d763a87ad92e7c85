using PicturesTests.Walking;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>
/// The saloon after it drove into a wall, another car and a person, at 10, 30, 60 and 120 km/h each, and after many crashes with each of
/// its sides. The bar at the bottom is the car's health on the server.
/// </summary>
public class Crashes() : GroundPicture(160, 160, Asphalt)
{
    const ulong Other = 60, Person = 3;
    const float Full = 1000;

    static readonly int[] speeds = [10, 30, 60, 120];

    /// <summary>On a busy machine a car may appear a frame later and then spin a little differently.</summary>
    protected override int Tolerated => 40;

    static readonly Vector3 obstacle = new(0, 0, 9);

    static Vector3 eye, target = Vector3.UnitZ;

    float health;

    protected override Picture Take()
    {
        Camera.Object.Destroy();
        TestGround.Enter(content, new Vector3(-9, 0.02f, -4));
        // The wall is invisible, so that it doesn't hide the damage.
        var wall = TestGround.Box(obstacle with { Y = 1.5f }, new Vector3(12, 3, 1), layer: "SmallBuildings");
        wall.Get<MeshRenderer>()!.IsEnabled = false;
        TestGround.WaitFor(NetManager.CreateInstance());
        TestGround.WaitFor(DataManager.CreateInstance());
        TestGround.WaitFor(PedManager.CreateInstance());
        TestDrive.Begin(1, new Vector3(0, 0, 0));
        Camera.BeginRendering += Film;
        var pictures = new List<Picture>();
        foreach (var against in new[] { "wall", "car", "person" })
            foreach (var speed in speeds)
            {
                wall.IsActive = against == "wall";
                Renew();
                Put(against);
                Hit(speed, 0, against);
                pictures.Add(Look(against));
            }
        wall.IsActive = true;
        Renew();
        for (var i = 0; i < 4; i++)
        {
            for (var hit = 0; hit < 2; hit++)
                Hit(70, i * 90, "wall");
            pictures.Add(Look("wall"));
        }
        return Sheet.Of(pictures, speeds.Length);
    }

    void Renew()
    {
        DataManager.UpdateFrameRemoveEntity(new FrameDataUpdate { RemoveEntity = { Other, Person } });
        VehicleManager.ClearAll();
        TestDrive.Sit();
        TestDrive.Vehicle.VehicleAppearanceComp.InitVehicleTestColor([new Color(0.18f, 0.44f, 0.56f)]);
        health = Full;
    }

    static void Put(string what)
    {
        var place = new TransformSnapShot { Position = obstacle.ToNetVec3(), Rotate = new() { Y = 90 } };
        if (what == "car")
            DataManager.UpdateFrameData(new FrameDataUpdate
            {
                Vehicles =
                {
                    new VehicleDataUpdate { EntityId = Other, Transform = place, BaseInfo = new() { VehicleBaseId = 2 },
                        DestructibleInfo = new() { CanUse = true }, VehicleStatus = new() },
                },
            }, false);
        else if (what == "person")
            DataManager.UpdateFrameData(new FrameDataUpdate
                { Players = { new PlayerDataUpdate { EntityId = Person, Transform = place,
                    BaseInfo = new() { Id = 3, RoleId = 3, Gender = 2, Name = "Bo" } } } }, false);
        for (var i = 0; i < 300 && what != "wall" && !VehicleManager.Contains(Other) && !PedManager.Contains(Person); i++)
            TestGround.Hold("", 1 / 60d);
    }

    /// <summary>Drives the car against the obstacle. The speed is in kilometres an hour.</summary>
    void Hit(float speed, float turn, string against)
    {
        var car = TestDrive.Vehicle;
        car.Transform.SetPose(new Vector3(0, 0.05f, 4), Angles.ToRotation(new Vector3(0, turn, 0)));
        TestGround.Hold("", 0.1);
        car.rb.Velocity = new Vector3(0, 0, speed / 3.6f);
        var crashes = TestGround.Player.DataForUpload.CrashData;
        // Obstacles that give way soon leave the picture, so the time after such a crash is short.
        TestGround.Hold("", against == "wall" ? 1.2 : 12 / speed + 0.2, () =>
        {
            // People fall only when the server says so. There is no server here, so the test makes them fall.
            if (crashes.Count > 0 && PedManager.Query(Person) is { FsmComp.CurrentState: not PedRagdollState } struck)
                struck.FsmComp.ChangeState<PedRagdollState>();
        });
        foreach (var vehicle in VehicleManager.VehiclesList.Values)
            vehicle.rb.Velocity = vehicle.rb.AngularVelocity = default;
        foreach (var crash in crashes)
            if (crash.TargetEntity != Person)
                health = MathF.Max(health - CrashRules.DamageAt(MathF.Min(crash.Speed, speed / 3.6f)), 0);
        Console.WriteLine($"{speed} km/h at {turn}° against a {against}: {crashes.Count} crashes, health {health:0}; "
            + string.Join(", ", car.VehiclePrefabConfig.detachableParts.Concat<BaseBreakableVehiclePart>(car.VehiclePrefabConfig.doors)
                .Concat(car.VehiclePrefabConfig.lights).Select(static part => $"{part.partType} {part.strength:0}")));
        crashes.Clear();
    }

    Picture Look(string against)
    {
        var car = TestDrive.Vehicle.Transform;
        eye = car.Position + car.DirectionToWorld(against == "wall" ? new Vector3(4.2f, 0, 6) : new Vector3(6.4f, 0, 5)) with { Y = 2.4f };
        target = car.Position + Vector3.UnitY * 0.5f + (against == "wall" ? default : car.Forward);
        // The sun's shadows appear a few frames late.
        Stage.Pass(0.5f);
        var picture = Graphics.Read().Resized(480, 270);
        for (var y = picture.Height - 12; y < picture.Height - 4; y++)
            for (var x = 8; x < picture.Width - 8; x++)
                (x < 8 + (picture.Width - 16) * health / Full ? [0x5C, 0xC4, 0x6A, 0xFF] : (ReadOnlySpan<byte>)[0x30, 0x22, 0x22, 0xFF])
                    .CopyTo(picture.Pixels.AsSpan((y * picture.Width + x) * 4));
        return picture;
    }

    static void Film(Camera camera)
    {
        camera.FieldOfView = 34;
        camera.Transform.Position = eye;
        camera.Transform.LookAt(target);
    }
}
