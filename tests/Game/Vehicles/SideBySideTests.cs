/*
 * Measures how far a remote vehicle is shown from its true place when its messages are late or
 * lost. Watch plays the other client, the server and this client in one loop: a place goes through
 * two queues with random delays into DataManager, and Reckoning turns the last known place and
 * speed into the one to show. The tests supply the true motion as one callback and collect errors
 * in another. DataManager is static, so it is created once and cleared after each run.
 */
using Veyra.Protocol;

namespace GameTests;

public sealed class SideBySideTests
{
    const ulong Self = 1, Car = 4;
    const double Frame = 1 / 60d, Interval = 1 / 30d;

    readonly ManualClock clock = new();
    readonly GameLoop loop;
    /// <summary>
    /// The fixed seed gives the same delays and losses in each run, so a failure can be repeated.
    /// </summary>
    readonly Random random = new(7);

    public SideBySideTests()
    {
        loop = new GameLoop(clock);
        // The managers outlive a test instance, and another test may have created them already.
        if (DataManager.IsInstanced)
            return;
        ManagerCenter.CreateInstance();
        DataManager.CreateInstance().Forget();
    }

    /// <summary>The other car drives at 60 km/h for five seconds. Then it brakes as hard as tyres can, or hits a wall.</summary>
    [Theory]
    [InlineData(9)]
    [InlineData(500)]
    public void A_car_driving_alongside_is_shown_at_its_place(float braking)
    {
        // At 16.7 m/s, a car shown 0.1 s late would be 1.7 m behind, which is more than the limits
        // below allow.
        const float fastest = 60 / 3.6f;
        var (place, speed) = (0f, fastest);
        var (errors, back, last) = (new List<float>(), 0f, 0f);
        // The first callback changes place and speed, so it relies on being called exactly once
        // per frame. Braking with 9 m/s² takes 1.9 s, and the wall stops the car within two
        // frames. Both leave over a second to settle before the final comparison.
        Watch(8, loss: 0, now =>
        {
            if (now > 5)
                speed = Math.Max(speed - braking * (float)Frame, 0);
            return (new Vector3(0, 0, place += speed * (float)Frame), new Vector3(0, 0, speed));
        }, (now, seen) =>
        {
            // Errors count only at steady speed, after two seconds to settle and before the
            // braking.
            if (now is > 2 and < 5)
                errors.Add(Math.Abs(seen.Z - place));
            if (now > 2)
                back = Math.Max(back, last - seen.Z);
            last = seen.Z;
        });
        // Sorting puts the median in the middle and the worst error at the end.
        errors.Sort();
        Assert.True(errors[errors.Count / 2] < 0.7f && errors[^1] < 1.5f,
            $"{errors[errors.Count / 2]:F2} m off, at most {errors[^1]:F2} m");
        Assert.True(back < 0.3f, $"The car jumps back by {back:F2} m.");
        Assert.Equal(place, last, 0.4f);
    }

    /// <summary>
    /// Each kind of vehicle takes its tightest bend while one of ten messages is lost. Speed is in m/s, the radius in metres, and the climb
    /// in m/s.
    /// </summary>
    [Theory]
    [InlineData("bicycle", 6, 8, 0)]
    [InlineData("motorbike", 20, 50, 0)]
    [InlineData("boat", 14, 35, 0)]
    [InlineData("plane", 45, 160, 5)]
    [InlineData("helicopter", 12, 20, 3)]
    public void A_vehicle_in_a_bend_is_shown_on_its_way(string kind, float speed, float radius, float climb)
    {
        var errors = new List<float>();
        Watch(8, loss: 0.1, now =>
        {
            // The vehicle circles the origin at the given radius. The speed is the derivative of
            // the place, so both parts of a message agree.
            var (sin, cos) = MathF.SinCos((float)now * speed / radius);
            return (new Vector3(sin * radius, climb * (float)now, cos * radius), new Vector3(cos * speed, climb, -sin * speed));
        }, (now, seen) =>
        {
            // Measures the distance from the line to the side, and upwards for vehicles that don't climb.
            if (now > 1)
                errors.Add(new Vector2((seen with { Y = 0 }).Length() - radius, climb == 0 ? seen.Y : 0).Length());
        });
        errors.Sort();
        Assert.True(errors[errors.Count / 2] < 0.5f && errors[^1] < 2.5f,
            $"The {kind} is {errors[errors.Count / 2]:F2} m off its way, at most {errors[^1]:F2} m");
    }

    /// <summary>
    /// Moves a car by <paramref name="drive"/> and passes its place on this client to <paramref name="see"/>. Each message takes between 30
    /// and 70 ms to the server, and the same from there to this client.
    /// </summary>
    void Watch(double seconds, double loss, Func<double, (Vector3 Place, Vector3 Speed)> drive, Action<double, Vector3> see)
    {
        DataManager.EnterScene(new EnterSceneRes { EntityId = Self });
        // This makes the car known without a place. Until the first message with a transform
        // arrives, the loop below shows nothing.
        DataManager.UpdateFrameData(new FrameDataUpdate { Vehicles = { new() { EntityId = Car } } }, false);
        const long start = 1_766_000_000_000;
        var (toServer, toUs) = (new Queue<(double At, Vector3 Place, Vector3 Speed)>(), new Queue<(double At, FrameDataUpdate Frame)>());
        var (sent, told, arrives, comes) = (0, 0, 0d, 0d);
        var reckoning = new Reckoning();
        for (var now = 0d; now < seconds; now += Frame)
        {
            var (place, speed) = drive(now);
            if (sent * Interval <= now)
            {
                sent++;
                // A message doesn't arrive before an earlier one, even if its own delay is
                // shorter. The queues need this order because only their first entry is checked.
                arrives = Math.Max(arrives, now + Way());
                if (random.NextDouble() >= loss)
                    toServer.Enqueue((arrives, place, speed));
            }
            // The server sends as often as the car does, but 13 ms later, so the two don't run in
            // step.
            if (told * Interval + 0.013 <= now)
            {
                // The stamps are whole milliseconds, rounded down: 0, 33, 66, 100. They advance
                // even if the update gets lost.
                var update = new FrameDataUpdate { NowServerStamp = start + told++ * 1000L / 30 };
                while (toServer.TryPeek(out var sight) && sight.At <= now)
                {
                    toServer.Dequeue();
                    // If several places have arrived since the last update, only the newest is
                    // passed on. If none has, the update carries no vehicle, just its stamp.
                    update.Vehicles.Clear();
                    update.Vehicles.Add(new() { EntityId = Car, VehicleStatus = new() { Speed = sight.Speed.ToNetVec3() },
                        Transform = new() { Position = sight.Place.ToNetVec3(), Rotate = new() } });
                }
                comes = Math.Max(comes, now + Way());
                if (random.NextDouble() >= loss)
                    toUs.Enqueue((comes, update));
            }
            while (toUs.TryPeek(out var next) && next.At <= now)
                DataManager.UpdateFrameData(toUs.Dequeue().Frame, false);
            clock.Advance(Frame);
            loop.Step();
            if (DataManager.Vehicles[Car] is not { Transform: { } known, VehicleStatus: { } status } data)
                continue;
            // The mean delay is 50 ms each way, which makes a round trip of 0.1 s.
            var age = DataManager.Interpolation.AgeOf(data.PlacedAt, roundTrip: 0.1);
            reckoning.Hear(known.Position, status.Speed, data.PlacedAt);
            reckoning.Step(reckoning.WaySince(age), now, (float)Frame);
            see(now, reckoning.Place);
        }
        DataManager.ClearAll();

        double Way() => 0.03 + random.NextDouble() * 0.04;
    }
}
