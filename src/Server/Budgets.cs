namespace Veyra.Server;

/// A budget for each role, account or address. Any thread may spend.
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

    /// <summary>Returns whether so much can be spent now, without doing so.</summary>
    internal bool Has(TKey whose, double amount)
    {
        lock (all)
            return !all.TryGetValue(whose, out var budget) || budget.Has(amount);
    }

    /// Those who have all of it again. It is looked for them so seldom that many cost no more than few.
    void Forget()
    {
        foreach (var (whose, budget) in all)
            if (budget.IsWhole)
                all.Remove(whose);
        looksAt = Math.Max(FewestLooks, 2 * all.Count);
    }
}
