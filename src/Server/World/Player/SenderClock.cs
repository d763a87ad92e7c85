namespace Veyra.Server.World;

/// When something happened there, on the clock here. The line delivers unevenly, but never too early: the quickest message
/// tells how the two clocks differ. All times are in milliseconds.
sealed class SenderClock
{
    /// What is later than this was not on the way but on another clock.
    const long Longest = 250;

    /// Many at one moment get times of their own, but no later than that.
    const long Ahead = 100;

    double difference = double.MaxValue;
    long last;

    /// For what happens to him here.
    internal long Stamp(long now) => last = Math.Max(last + 1, now);

    /// Each time lies behind the one before, as far as frames can tell, and none in the future.
    internal long Read(long sent, long now)
    {
        // Clocks also drift apart, so an old quickest message counts less and less.
        difference = Math.Min(now - sent, difference + 0.02);
        if (now - (sent + difference) > Longest)
            difference = now - sent;
        var time = Math.Max(last + 1, Math.Min((long)(sent + difference), now));
        return last = Math.Max(last, Math.Min(time, now + Ahead));
    }
}
