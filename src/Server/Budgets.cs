namespace Veyra.Server;

/// <summary>
/// Keeps a Budget for each role, account or address, also while the player is offline, so that reconnecting doesn't renew it. Thread-safe.
/// </summary>
sealed class Budgets<TKey>(TimeProvider clock, double perSecond, double seconds) where TKey : notnull
{
    const int FewestLooks = 10_000;

    readonly Dictionary<TKey, Budget> all = [];
    int looksAt = FewestLooks;

    /// <summary>Number of budgets that are remembered.</summary>
    internal int Count => all.Count;

    internal bool Spend(TKey whose, double amount)
    {
        lock (all)
            return Of(whose).Spend(amount);
    }

    /// <summary>Tells whether the amount could be spent now, without spending it.</summary>
    internal bool Has(TKey whose, double amount)
    {
        lock (all)
            return !all.TryGetValue(whose, out var budget) || budget.Has(amount);
    }

    /// <summary>Sets the budget to 0, so that nothing can be spent until time has refilled it.</summary>
    internal void Empty(TKey whose)
    {
        lock (all)
            Of(whose).Empty();
    }

    Budget Of(TKey whose)
    {
        if (all.Count >= looksAt)
            Forget();
        if (!all.TryGetValue(whose, out var budget))
            all[whose] = budget = new Budget(clock, perSecond, seconds);
        return budget;
    }

    /// <summary>
    /// Removes budgets that are completely available again. The next clean-up waits until the number has doubled, which keeps the cost per
    /// call constant.
    /// </summary>
    void Forget()
    {
        foreach (var (whose, budget) in all)
            if (budget.IsWhole)
                all.Remove(whose);
        looksAt = Math.Max(FewestLooks, 2 * all.Count);
    }
}
