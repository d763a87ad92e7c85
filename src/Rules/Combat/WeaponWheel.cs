namespace Veyra.Rules.Combat;

/// <summary>Rows of the tables QuickActionPanel and QuickActionSlot for the selection wheels of weapons.</summary>
public static class WeaponWheel
{
    /// <summary>The wheel of weapons.</summary>
    public const int Number = 1;

    /// <summary>The slot for bare hands on the wheel of weapons.</summary>
    public const int BareHands = 5;

    /// <summary>The wheel on which players choose ammunition.</summary>
    public const int Rounds = 3;

    /// <summary>The slot for the ammunition of the current gun on the wheel of ammunition.</summary>
    public const int RoundsSlot = 11;

    /// <summary>Returns whether a slot accepts an item. Only the first flag that the slot requires matters.</summary>
    public static bool Takes(QuickActionSlot slot, ItemBase item) =>
        slot.requiredFlags is [var wanted, ..] && item.itemFlags.Contains(wanted);
}
