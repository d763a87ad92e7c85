using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Protocol;
using Xunit;

namespace PicturesTests;

/// <summary>
/// Two players drive into each other at 50 km/h each. The upper row shows the game of the player in the blue car, the lower row that of the
/// player in the red car. Each game learns of the other car a tenth of a second late.
/// </summary>
public class HeadOn() : GroundPicture(200, 200, Asphalt)
{
    const ulong Other = 60;
    const float Speed = 50 / 3.6f, Start = -16;

    /// <summary>Delay in frames until each game learns of the other car's movements.</summary>
    const int Late = 6;

    static readonly int[] shown = [52, 64, 80, 140];
    static readonly Color blue = new(0.1f, 0.3f, 0.6f), red = new(0.65f, 0.12f, 0.1f);

    /// <summary>Side of the road on which the camera stands.</summary>
    static float side;

    protected override int Tolerated => 40;

    protected override Picture Take()
    {
        Camera.Object.DestroyNow();
        TestGround.Enter(content, new Vector3(20, 0.02f, 0));
        var twin = new Twin(10);
        TestGround.WaitFor(NetManager.CreateInstance());
        TestDrive.Begin(1, new Vector3(0, 0, Start));
        HeartBeatManager.RoundTrip = Late / 60d;
        Tell(new Vector3(0, 0.02f, -Start), new Vector3(0, 180, 0), default, new() { VehicleBaseId = 1 });
        TestGround.Hold("", 0.5);
        twin.Sit(Other);
        DataManager.Interpolation.Init();
        Camera.BeginRendering += Look;
        var pictures = new List<Picture>();
        foreach (var (from, own, other) in new[] { (1f, blue, red), (-1f, red, blue) })
        {
            side = from;
            pictures.AddRange(Film(own, other));
        }
        Camera.BeginRendering -= Look;
        return Sheet.Of(pictures, shown.Length);
    }

    /// <summary>Films one crash. The oncoming car repeats the player's own movements, turned round.</summary>
    List<Picture> Film(Color own, Color other)
    {
        var car = TestDrive.Vehicle;
        car.VehicleAppearanceComp.InitVehicleTestColor([own]);
        var oncoming = VehicleManager.VehiclesList[Other];
        foreach (var vehicle in new[] { car, oncoming })
        {
            vehicle.VehicleCollisionHandlerComp.Mend();
            foreach (var part in vehicle.VehiclePrefabConfig.detachableParts)
                part.SetStatus(ConfigLoader.VehiclePartMap[part.detachablePartId].maxHp);
        }
        oncoming.VehicleAppearanceComp.InitVehicleTestColor([other]);
        // Long enough for the game to forget the last crash.
        TestGround.Hold("", 3, () => Tell(new Vector3(0, 0.02f, -Start), new Vector3(0, 180, 0), default));
        car.Transform.SetPose(new Vector3(0, 0.02f, Start), Quaternion.Identity);
        var crashes = TestGround.Player.DataForUpload.CrashData;
        crashes.Clear();
        var way = new List<(Vector3 Place, Vector3 Angles, Vector3 Speed)>();
        var pictures = new List<Picture>();
        var crashed = int.MaxValue;
        for (var frame = 0; frame <= shown[^1]; frame++)
        {
            if (crashes.Count == 0)
                car.rb.Velocity = new Vector3(0, 0, Speed);
            TestGround.Hold("", 1 / 60d);
            way.Add((car.Transform.Position, car.Transform.WorldAngles, car.rb.Velocity));
            var (place, angles, speed) = way[Math.Max(frame - Late, 0)];
            if (frame % 2 == 0)
                Tell(Turned(place), new Vector3(angles.X, angles.Y + 180, angles.Z), Turned(speed));
            if (crashes.Count > 0)
                crashed = Math.Min(crashed, frame);
            if (frame - Late == crashed)
            {
                EventManager.SendEvent(SceneEvents.Crash, new CrashData
                {
                    SelfEntity = Other, TargetEntity = car.NetId, Speed = crashes[0].Speed,
                    CrashDirection = crashes[0].CrashDirection.ToVec3().ToNetVec3(),
                });
                // The server sends the strength of the parts; here they are taken from the own car.
                foreach (var (part, same) in oncoming.VehiclePrefabConfig.detachableParts.Zip(car.VehiclePrefabConfig.detachableParts))
                {
                    part.SetStatus(same.AcquireStatus());
                    part.CheckJoint(deactivateImmediately: false);
                }
            }
            if (shown.Contains(frame))
                pictures.Add(Graphics.Read().Resized(480, 270));
        }
        Assert.Single(crashes);
        // Neither car flies off, and both games have them in the same places.
        Assert.InRange(car.Transform.Position.Z, -4, -2);
        Assert.InRange(Vector3.Distance(Turned(car.Transform.Position), oncoming.Transform.Position), 0, 0.7f);
        return pictures;
    }

    void Tell(Vector3 place, Vector3 angles, Vector3 speed, VehicleBaseInfo? info = null)
    {
        var driver = new VehicleSeatInfo { PassengerId = Twin.Entity, IsDriver = true };
        var news = new VehicleDataUpdate
        {
            EntityId = Other, BaseInfo = info, DestructibleInfo = info == null ? null : new() { CanUse = true },
            Transform = new() { Position = place.ToNetVec3(), Rotate = angles.ToNetVec3() },
            VehicleStatus = new VehicleStatus { Speed = speed.ToNetVec3(), SeatList = { driver } },
        };
        DataManager.UpdateFrameData(
            new FrameDataUpdate { NowServerStamp = 1_000_000 + (long)(Time.Now * 1000), Vehicles = { news } }, false);
    }

    static Vector3 Turned(Vector3 vector) => new(-vector.X, vector.Y, -vector.Z);

    static void Look(Camera camera)
    {
        camera.FieldOfView = 28;
        camera.Transform.Position = new Vector3(11 * side, 3.2f, 0);
        camera.Transform.LookAt(new Vector3(0, 0.6f, 0));
    }
}
