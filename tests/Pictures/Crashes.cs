using PicturesTests.Walking;
using Veyra.World.Vehicles;

namespace PicturesTests;

/// The saloon after it drove into a wall, straight and with its side, at 10, 30, 60 and 120 km/h, and after many such drives.
public class Crashes : PictureTest
{
    static readonly int[] speeds = [10, 30, 60, 120];

    static Vector3 eye, target = Vector3.UnitZ;

    string content = "";

    protected override void Build() => content = BuildContent();

    protected override Picture Take()
    {
        Camera.Object.Destroy();
        TestGround.Box(new Vector3(0, -0.5f, 0), new Vector3(80, 1, 80), 0x6B6E7A);
        TestGround.Enter(content, new Vector3(0, 0.02f, -20));
        // Nothing may hide what it did.
        TestGround.Box(new Vector3(0, 1.5f, 9), new Vector3(12, 3, 1), layer: "SmallBuildings").Get<MeshRenderer>()!.IsEnabled = false;
        TestGround.WaitFor(NetManager.CreateInstance());
        TestDrive.Begin(1, new Vector3(0, 0, 0));
        Camera.BeginRendering += Film;
        var pictures = new List<Picture>();
        foreach (var turn in new[] { 0, 70 })
            foreach (var speed in speeds)
            {
                Renew();
                Hit(speed, turn);
                pictures.Add(Look());
            }
        Renew();
        for (var i = 0; i < 4; i++)
        {
            for (var hit = 0; hit < 2; hit++)
                Hit(70, i * 90);
            pictures.Add(Look());
        }
        return Sheet.Of(pictures, speeds.Length);
    }

    static void Renew()
    {
        VehicleManager.ClearAll();
        TestDrive.Sit();
        TestDrive.Vehicle.VehicleAppearanceComp.InitVehicleTestColor([new Color(0.18f, 0.44f, 0.56f)]);
    }

    /// Kilometres an hour.
    static void Hit(float speed, float turn)
    {
        var car = TestDrive.Vehicle;
        car.Transform.SetPose(new Vector3(0, 0.05f, 4), Angles.ToRotation(new Vector3(0, turn, 0)));
        TestGround.Hold("", 0.1);
        car.rb.Velocity = new Vector3(0, 0, speed / 3.6f);
        TestGround.Hold("", 1.2);
        var crashes = TestGround.Player.DataForUpload.CrashData;
        Console.WriteLine($"{speed} km/h at {turn}°: {crashes.Count} crashes, damage {string.Join(", ", crashes.Select(static crash => crash.SelfDamage))}; "
            + string.Join(", ", car.VehiclePrefabConfig.detachableParts.Concat<BaseBreakableVehiclePart>(car.VehiclePrefabConfig.doors)
                .Concat(car.VehiclePrefabConfig.lights).Select(static part => $"{part.partType} {part.strength:0}")));
        crashes.Clear();
    }

    static Picture Look()
    {
        var car = TestDrive.Vehicle.Transform;
        eye = car.Position + car.DirectionToWorld(new Vector3(4.2f, 0, 6)) with { Y = 2.4f };
        target = car.Position + Vector3.UnitY * 0.5f;
        // The sun's shadows come a few frames later.
        Stage.Run(0.5f);
        return Graphics.Read().Resized(480, 270);
    }

    static void Film(Camera camera)
    {
        camera.FieldOfView = 34;
        camera.Transform.Position = eye;
        camera.Transform.LookAt(target);
    }
}
