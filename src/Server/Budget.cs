namespace Veyra.Server;

/// <summary>Limits an amount per second. Whatever wasn't used during the last <paramref name="seconds"/> may be spent at once.</summary>
sealed class Budget(TimeProvider clock, double perSecond, double seconds)
{
    /// <summary>The budget grows with time. Whatever it had gained up to this timestamp is already spent.</summary>
    long paid = long.MinValue;

    internal bool IsWhole => paid <= clock.GetTimestamp() - (long)(seconds * clock.TimestampFrequency);

    internal bool Spend(double amount)
    {
        if (!Has(amount, out var after))
            return false;
        paid = after;
        return true;
    }

    /// <summary>Tells whether the amount could be spent now, without spending it.</summary>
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

    /// <summary>Sets the budget to 0, so that nothing can be spent until time has refilled it.</summary>
    internal void Empty() => paid = clock.GetTimestamp();
}
