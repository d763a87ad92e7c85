namespace Veyra.Rules.Combat;

/// <summary>Items that players throw.</summary>
public static class ThrownItems
{
    /// <summary>Each item's row in the table Item.</summary>
    public const int Bottle = 2301, Banger = 2302, SmokePot = 2303, FireBottle = 2304, SignalFlare = 2305;

    /// <summary>Seconds from the throw to the explosion. Bottles break on impact instead.</summary>
    public const double Fuse = 2.4;

    /// <summary>Seconds for which the fire of a fire bottle burns.</summary>
    public const int FireLasts = 8;
}
