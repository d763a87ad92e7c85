namespace Veyra.Rules.Matches;

/// <summary>What holds in a run for loot.</summary>
public static class LootRunRules
{
    /// <summary>Metres around somebody within which everything is on his floor.</summary>
    public const float FloorSize = 36;

    /// <summary>Milliseconds that somebody waits in the ring of the way out.</summary>
    public const int TimeInRing = 6000;

    /// <summary>The command of a locker, a row of the table CommandDisplayInfo.</summary>
    public const int HandIn = 6010103;

    /// <summary>Returns the kilograms that everybody can carry, or null if the tables set no limit.</summary>
    public static int? MostWeight(Setting? setting, Dictionary<int, BackpackInit> bags) =>
        bags.GetValueOrDefault(setting?.treausreBackpackId ?? 0)?.showMaxSize;

    /// <summary>Tells whether somebody can't carry so many kilograms. Sums of tenths are a little too large or too small, which doesn't
    /// count.</summary>
    public static bool IsTooHeavy(double weight, double most) => (float)weight > most;
}
