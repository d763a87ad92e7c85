namespace Veyra.Server;

/// <summary>Keeps a Budget for each role, account or address. Thread-safe.</summary>
sealed class Budgets<TKey>(TimeProvider clock, double perSecond, double seconds) where TKey : notnull
{
    const int FewestLooks = 10_000;

    readonly Dictionary<TKey, Budget> all = [];
    int looksAt = FewestLooks;

    internal bool Spend(TKey whose, double amount)
    {
        lock (all)
        {
            if (all.Count >= looksAt)
                Forget();
            if (!all.TryGetValue(whose, out var budget))
                all[whose] = budget = new Budget(clock, perSecond, seconds);
            return budget.Spend(amount);
        }
    }

    /// <summary>Tells whether the amount could be spent now, without spending it.</summary>
    internal bool Has(TKey whose, double amount)
    {
        lock (all)
            return !all.TryGetValue(whose, out var budget) || budget.Has(amount);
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
