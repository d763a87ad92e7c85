using Veyra.Server.World;

namespace ServerTests;

public class SenderClockTests
{
    /// <summary>
    /// The sender makes thirty steps per second. Its clock is an hour ahead, and messages take up to 60 ms longer than the fastest.
    /// </summary>
    [Fact]
    public void Movements_sent_at_even_intervals_get_evenly_spaced_times()
    {
        const long Hour = 3_600_000;
        var random = new Random(3);
        var clock = new SenderClock();
        var times = new List<long>();
        for (var sent = 0L; sent < 5000; sent += 33)
            times.Add(clock.Read(sent + Hour, sent + 100 + random.Next(60)));
        var gaps = times.Zip(times.Skip(1), static (a, b) => b - a).Skip(50).ToArray();
        Assert.True(gaps.Min() >= 31 && gaps.Max() <= 35, $"The intervals between the times are {gaps.Min()} to {gaps.Max()} ms apart.");

        // The sender sets its clock back, then claims a time in the future.
        Assert.Equal(10_000, clock.Read(5, 10_000));
        Assert.Equal(10_033, clock.Read(long.MaxValue / 2, 10_033));
        Assert.Equal(10_066, clock.Read(38, 10_066));
    }
}
