/*
 * Feeds the game 25 seconds of frames about a car on a known way and compares the car shown with
 * that way. Follow runs once for each frame rate: it makes the frames with Frame, hands them over
 * when they arrive, steps the stage and measures with Nearest. Way, Place and PlaceAt define the
 * drive, for the frames as well as for the measuring. The game's managers are shared by the runs,
 * so each run uses a new entity and later stamps, and removes its car at the end.
 */
using PicturesTests.Walking;
using Veyra.Protocol;
using Xunit;

namespace PicturesTests;

/// <summary>
/// Another player's car, received over a connection that delays frames and loses some. It must follow the driver's way and never move back.
/// </summary>
public sealed class Followed
{
    const ulong Driver = 99;

    const double ServerFrame = 1 / 30d;

    static ulong lastEntity = 900;

    [Fact]
    public void Another_players_car_follows_the_way_that_he_drove()
    {
        var content = PictureTest.BuildContent();
        Stage.IsBlind = true;
        Stage.Open(320, 180);
        TestGround.Box(new(0, -0.5f, 0), new(900, 1, 900), 0x6B6E7A);
        TestGround.Enter(content, new Vector3(-6, 0.1f, 0));
        TestGround.WaitFor(VehicleManager.CreateInstance());
        TestGround.WaitFor(DataManager.CreateInstance());
        // Faults are gathered over all three rates, so that a failure shows whether it depends on
        // the rate.
        var faults = new List<string>();
        foreach (var rate in new[] { 30, 60, 144 })
        {
            var (off, back, jolt) = Follow(rate);
            if (off > 0.5f || back > 0.02f || jolt > 12)
                faults.Add($"{rate} frames a second: {off:0.00} m off the way, {back:0.00} m backwards, "
                    + $"and a sudden change of speed by {jolt:0.0} m/s");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>
    /// Returns the median distance from the way in metres, the farthest slip backwards along it in
    /// metres, and the greatest change of speed between two pictures in m/s.
    /// </summary>
    static (float Off, float Back, float Jolt) Follow(int rate)
    {
        // The fixed seed gives each rate the same delays.
        var random = new Random(7);
        var frames = new Queue<(double Arrival, FrameDataUpdate Frame)>();
        var arrival = 0.0;
        var id = ++lastEntity;
        // Stamps are in milliseconds. The runs start at 30, 60 and 144 million, so a later run
        // never goes back in server time.
        var start = 1_000_000L * rate;
        for (var i = 0; i < 25 / ServerFrame; i++)
        {
            var sent = i * ServerFrame;
            // A frame sent at 1.0 s arrives between 1.06 and 1.14 s, or 0.15 s later in one case
            // out of twenty. The maximum keeps the order: frames behind a late one wait for it and
            // then arrive together.
            arrival = Math.Max(arrival, sent + 0.06 + 0.08 * random.NextDouble() + (random.Next(20) == 0 ? 0.15 : 0));
            // The driver's client has sent its position up to 20 ms before the server passes it on, each time with another delay.
            frames.Enqueue((arrival, Frame(id, start + (long)(sent * 1000), Math.Max(0, sent - 0.02 * random.NextDouble()), i == 0)));
        }
        DataManager.Interpolation.Init();
        HeartBeatManager.RoundTrip = 0.15;
        var offs = new List<float>();
        var (along, back, jolt, pace) = (0f, 0f, 0f, 0f);
        var before = Place(0);
        for (var now = 0.0; now < 24; now += 1d / rate)
        {
            // Several frames can be due in one step, and they are handed over before the stage
            // moves on.
            while (frames.TryPeek(out var next) && next.Arrival <= now)
                DataManager.UpdateFrameData(frames.Dequeue().Frame, false);
            Stage.Step(1d / rate);
            // The car stands still for the first two seconds, which would only flatter the median.
            if (!VehicleManager.TryQuery(id, out var vehicle) || now < 2)
                continue;
            var at = vehicle.Transform.Position;
            var (nearest, off) = Nearest(at);
            offs.Add(off);
            // Must come before the next line, as it compares with the farthest point reached up to
            // the previous picture.
            back = Math.Max(back, along - nearest);
            along = Math.Max(along, nearest);
            var faster = Vector3.Distance(at, before) * rate;
            // Leaves out the start and the hard braking from 20 s on, where speed may change
            // quickly.
            if (now is > 3 and < 19)
                jolt = Math.Max(jolt, MathF.Abs(faster - pace));
            (before, pace) = (at, faster);
        }
        DataManager.UpdateFrameRemoveEntity(new FrameDataUpdate { RemoveEntity = { id } });
        Stage.Step(0.1);
        offs.Sort();
        return (offs[offs.Count / 2], back, jolt);
    }

    /// <summary>
    /// Returns the metres driven: the car pulls away, goes round bends at up to 80 km/h, and brakes as hard as tyres can.
    /// </summary>
    static float Way(double time) =>
        (float)(time < 2 ? 0 : time < 8 ? 1.8 * (time - 2) * (time - 2)
            : 64.8 + 21.6 * (time - 8) - 4.5 * Math.Pow(Math.Max(time - 20, 0), 2));

    /// <summary>
    /// At 22.4 s the braking has used up the speed: 21.6 - 9 * 2.4 = 0. Later times would make Way
    /// run backwards, so the car stays there, at 349.9 m.
    /// </summary>
    static Vector3 Place(double time) => PlaceAt(Way(Math.Min(time, 22.4)));

    static Vector3 PlaceAt(float way) => new(MathF.Sin(way / 30) * 12, 0, way * 0.9f);

    /// <summary>
    /// Tries each 2 cm of the way up to 360 m, which is just beyond the end of the drive. The
    /// distance counts height too.
    /// </summary>
    static (float Way, float Off) Nearest(Vector3 place)
    {
        var (best, off) = (0f, float.MaxValue);
        for (var way = 0f; way < 360; way += 0.02f)
            if (Vector3.Distance(PlaceAt(way), place) is var away && away < off)
                (best, off) = (way, away);
        return (best, off);
    }

    static FrameDataUpdate Frame(ulong id, long stamp, double time, bool isFirst)
    {
        var place = Place(time);
        var ahead = PlaceAt(Way(time) + 0.1f) - place;
        var update = new VehicleDataUpdate
        {
            EntityId = id,
            Transform = new() { Position = place.ToNetVec3(),
                Rotate = new() { Y = float.RadiansToDegrees(MathF.Atan2(ahead.X, ahead.Z)) } },
        };
        // The way covered in a hundredth of a second, times 100, is the speed in m/s.
        var pace = (Place(time + 0.01) - place) * 100;
        update.VehicleStatus = new()
        {
            Speed = pace.ToNetVec3(), SeatList = { new VehicleSeatInfo { PassengerId = Driver, IsDriver = true } },
        };
        // Only the first frame says what vehicle this is; the later ones carry place, speed and
        // driver.
        if (isFirst)
        {
            update.BaseInfo = new() { VehicleBaseId = 1 };
            update.DestructibleInfo = new() { CanUse = true };
        }
        return new FrameDataUpdate { NowServerStamp = stamp, Vehicles = { update } };
    }
}
