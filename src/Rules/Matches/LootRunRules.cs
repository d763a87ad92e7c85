namespace Veyra.Rules.Matches;

/// <summary>Rules of the loot run.</summary>
public static class LootRunRules
{
    /// <summary>Distance in metres around a player within which everything counts as being on the same floor.</summary>
    public const float FloorSize = 36;

    /// <summary>Time in milliseconds that a player has to wait in the exit ring.</summary>
    public const int TimeInRing = 6000;

    /// <summary>Seconds after helping a fallen player in which the helper can't begin again, so that others have a chance.</summary>
    public const double RestAfterHelp = 2;

    /// <summary>Row of the table CommandDisplayInfo for handing in loot at a locker.</summary>
    public const int HandIn = 6010103;

    /// <summary>Returns the weight in kilograms that each player can carry, or null if the tables set no limit.</summary>
    public static int? MostWeight(Setting? setting, Dictionary<int, BackpackInit> bags) =>
        bags.GetValueOrDefault(setting?.treausreBackpackId ?? 0)?.showMaxSize;

    /// <summary>Returns whether a weight in kilograms is above the limit. Rounding errors are ignored.</summary>
    public static bool IsTooHeavy(double weight, double most) => (float)weight > most;
}
