namespace Veyra.Server;

/// Allows so much a second. What wasn't used in the last seconds may be made up for at once.
sealed class Budget(TimeProvider clock, double perSecond, double seconds)
{
    /// Until when all that was spent is paid for.
    long paid = long.MinValue;

    internal bool IsWhole => paid <= clock.GetTimestamp() - (long)(seconds * clock.TimestampFrequency);

    internal bool Spend(double amount)
    {
        if (!(amount / perSecond <= seconds))
            return false;
        var now = clock.GetTimestamp();
        var second = clock.TimestampFrequency;
        var after = Math.Max(paid, now - (long)(seconds * second)) + (long)(amount / perSecond * second);
        if (after > now)
            return false;
        paid = after;
        return true;
    }

    /// Nothing is left of the last seconds.
    internal void Empty() => paid = clock.GetTimestamp();
}
