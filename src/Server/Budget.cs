namespace Veyra.Server;

/// Allows so much a second. What wasn't used in the last seconds may be made up for at once.
sealed class Budget(TimeProvider clock, double perSecond, double seconds)
{
    /// Until when all that was spent is paid for.
    long paid = long.MinValue;

    internal bool IsWhole => paid <= clock.GetTimestamp() - (long)(seconds * clock.TimestampFrequency);

    internal bool Spend(double amount)
    {
        if (!Has(amount, out var after))
            return false;
        paid = after;
        return true;
    }

    /// <summary>Returns whether so much can be spent now, without doing so.</summary>
    internal bool Has(double amount) => Has(amount, out _);

    bool Has(double amount, out long after)
    {
        after = 0;
        if (!(amount / perSecond <= seconds))
            return false;
        var now = clock.GetTimestamp();
        var second = clock.TimestampFrequency;
        after = Math.Max(paid, now - (long)(seconds * second)) + (long)(amount / perSecond * second);
        return after <= now;
    }

    /// Nothing is left of the last seconds.
    internal void Empty() => paid = clock.GetTimestamp();
}
