namespace Veyra.Server.World;

/// <summary>
/// Converts times on a client's clock to the server's clock, in milliseconds. Messages arrive with varying delay, so the fastest one shows
/// how far the clocks differ.
/// </summary>
sealed class SenderClock
{
    /// <summary>Delay in milliseconds above which the client's clock must have changed.</summary>
    const long Longest = 250;

    /// <summary>
    /// Milliseconds by which times may run ahead of the server's clock, when many messages arrive at once and each gets a time of its own.
    /// </summary>
    const long Ahead = 100;

    double difference = double.MaxValue;
    long last;

    /// <summary>Returns the time for a movement that the server itself causes.</summary>
    internal long Stamp(long now) => last = Math.Max(last + 1, now);

    /// <summary>
    /// Converts a time of the client. Each result is later than the one before, and none is in the future, except for many messages at
    /// once.
    /// </summary>
    internal long Read(long sent, long now)
    {
        // Clocks drift apart, so the influence of an old fast message decreases.
        difference = Math.Min(now - sent, difference + 0.02);
        if (now - (sent + difference) > Longest)
            difference = now - sent;
        var time = Math.Max(last + 1, Math.Min((long)(sent + difference), now));
        return last = Math.Max(last, Math.Min(time, now + Ahead));
    }
}
