using Veyra.Protocol;

namespace GameTests;

public sealed class SideBySideTests
{
    const ulong Self = 1, Car = 4;
    const double Frame = 1 / 60d, Interval = 1 / 30d;

    readonly ManualClock clock = new();
    readonly GameLoop loop;
    readonly Random random = new(7);

    public SideBySideTests()
    {
        loop = new GameLoop(clock);
        if (DataManager.IsInstanced)
            return;
        ManagerCenter.CreateInstance();
        DataManager.CreateInstance().Forget();
    }

    /// The other one drives 60 km/h for five seconds, and then brakes as hard as tyres can, or meets a wall. Each message takes between
    /// 30 and 70 ms, to the server and from there to us.
    [Theory]
    [InlineData(9)]
    [InlineData(500)]
    public void Who_drives_beside_us_is_seen_there(float braking)
    {
        DataManager.EnterScene(new EnterSceneRes { EntityId = Self });
        DataManager.UpdateFrameData(new FrameDataUpdate { Vehicles = { new() { EntityId = Car } } }, false);
        const long start = 1_766_000_000_000;
        const float fastest = 60 / 3.6f;
        var (toServer, toUs) = (new Queue<(double At, float Place, float Speed)>(), new Queue<(double At, FrameDataUpdate Frame)>());
        var (place, speed) = (0f, fastest);
        var (sent, told, arrives, comes) = (0, 0, 0d, 0d);
        var reckoning = new Reckoning();
        var (errors, back, last) = (new List<float>(), 0f, 0f);
        for (var now = 0d; now < 8; now += Frame)
        {
            if (now > 5)
                speed = Math.Max(speed - braking * (float)Frame, 0);
            place += speed * (float)Frame;
            if (sent * Interval <= now)
            {
                sent++;
                toServer.Enqueue((arrives = Math.Max(arrives, now + Way()), place, speed));
            }
            if (told * Interval + 0.013 <= now)
            {
                var update = new FrameDataUpdate { NowServerStamp = start + told++ * 1000L / 30 };
                while (toServer.TryPeek(out var drive) && drive.At <= now)
                {
                    toServer.Dequeue();
                    update.Vehicles.Clear();
                    update.Vehicles.Add(new() { EntityId = Car, VehicleStatus = new() { Speed = new() { Z = drive.Speed } },
                        Transform = new() { Position = new() { Z = drive.Place }, Rotate = new() } });
                }
                toUs.Enqueue((comes = Math.Max(comes, now + Way()), update));
            }
            while (toUs.TryPeek(out var next) && next.At <= now)
                DataManager.UpdateFrameData(toUs.Dequeue().Frame, false);
            clock.Advance(Frame);
            loop.Step();
            if (DataManager.Vehicles[Car] is not { Transform: { } known, VehicleStatus: { } status } data)
                continue;
            var age = DataManager.Interpolation.AgeOf(data.PlacedAt, roundTrip: 0.1);
            reckoning.Hear(known.Position, status.Speed, data.PlacedAt);
            reckoning.Step(reckoning.WaySince(age), now, (float)Frame);
            if (now is > 2 and < 5)
                errors.Add(Math.Abs(reckoning.Place.Z - place));
            if (now > 2)
                back = Math.Max(back, last - reckoning.Place.Z);
            last = reckoning.Place.Z;
        }
        DataManager.ClearAll();
        errors.Sort();
        Assert.True(errors[errors.Count / 2] < 0.7f && errors[^1] < 1.5f, $"{errors[errors.Count / 2]:F2} m off, {errors[^1]:F2} at the most");
        Assert.True(back < 0.3f, $"He jumps back by {back:F2} m.");
        Assert.Equal(place, last, 0.4f);

        double Way() => 0.03 + random.NextDouble() * 0.04;
    }
}
