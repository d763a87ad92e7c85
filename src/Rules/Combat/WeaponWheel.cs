namespace Veyra.Rules.Combat;

/// <summary>The wheels from which players take weapons, by their rows in the tables QuickActionPanel and QuickActionSlot.</summary>
public static class WeaponWheel
{
    /// <summary>The wheel of weapons, and its slot for bare hands.</summary>
    public const int Number = 1, BareHands = 5;

    /// <summary>The wheel and the slot in which a player chooses the rounds for the gun in his hand.</summary>
    public const int Rounds = 3, RoundsSlot = 11;

    /// <summary>Tells whether a slot takes an item. Of the flags that the slot requires, the first decides.</summary>
    public static bool Takes(QuickActionSlot slot, ItemBase item) =>
        slot.requiredFlags is [var wanted, ..] && item.itemFlags.Contains(wanted);
}
