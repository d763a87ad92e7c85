using Veyra.Config;
using Item = Veyra.Play.Inventory.Item;

namespace Veyra.Play.Inventory;

/// <summary>
/// The wheels from which the player takes items into the hand. The weapon wheel fills itself with the items that fit its slots.
/// </summary>
public sealed partial class StoreBackpackData
{
    /// <summary>Bag cells of the items in each slot, by the wheel's id.</summary>
    public Dictionary<int, List<int>[]> WheelToItems { get; } = [];

    /// <summary>Index of the chosen item in each slot, by the wheel's id; -1 for none.</summary>
    public Dictionary<int, int[]> WheelSelectedIndex { get; } = [];

    /// <summary>Index of the slot in use, by the wheel's id.</summary>
    public Dictionary<int, int> WheelCurSlotId { get; } = [];

    public override void Init()
    {
        foreach (var (id, wheel) in ConfigLoader.QuickActionPanelMap)
        {
            WheelToItems[id] = [.. wheel.slots.Select(static _ => new List<int>())];
            WheelSelectedIndex[id] = new int[wheel.slots.Count];
        }
        ResetWheels();
        TraditionalMagazineComp.CountInBag = GetItemAmount;
        EventManager.Subscribe(InventoryEvents.WeaponRepaired, OnWeaponRepaired);
    }

    /// <summary>Returns the bag cell of an item on a wheel. If there is none, logs an error and returns -1.</summary>
    public int GetWheelItemIndex(int wheel, int slot, int item)
    {
        if (!WheelToItems.TryGetValue(wheel, out var slots))
            MLog.Error?.Log(LogModule.StoreBackpack + "GetWheelItemIndex Wheel id is invalid: " + wheel);
        else if ((uint)slot >= slots.Length)
            MLog.Error?.Log(LogModule.StoreBackpack + "GetWheelItemIndex Slot index is invalid: " + slot);
        else if ((uint)item >= slots[slot].Count)
            MLog.Error?.Log(LogModule.StoreBackpack + "GetWheelItemIndex Item index is invalid: " + item);
        else
            return slots[slot][item];
        return -1;
    }

    public void OnWeaponRepaired(int cell)
    {
        if (items.TryGetValue(cell, out var item))
            AddToWheel(item, isRepaired: true);
    }

    void AddToWheel(Item item, bool isRepaired)
    {
        if (!WheelToItems.TryGetValue(WeaponWheel.Number, out var slots))
            return;
        for (var i = 0; i < slots.Length; i++)
        {
            if (!Fits(item, ConfigLoader.QuickActionSlotMap[ConfigLoader.QuickActionPanelMap[WeaponWheel.Number].slots[i]])
                || slots[i].Contains(item.Index))
                continue;
            slots[i].Add(item.Index);
            if (isRepaired && WheelSelectedIndex[WeaponWheel.Number][i] < 0)
                WheelSelectedIndex[WeaponWheel.Number][i] = 0;
        }
    }

    void RemoveFromWheel(int cell)
    {
        foreach (var slot in WheelToItems.GetValueOrDefault(WeaponWheel.Number, []))
            slot.Remove(cell);
    }

    void ResetWheels()
    {
        foreach (var (id, slots) in WheelToItems)
        {
            foreach (var slot in slots)
                slot.Clear();
            WheelSelectedIndex[id].AsSpan().Fill(-1);
            WheelCurSlotId[id] = ConfigLoader.QuickActionPanelMap[id].initSlotIdx;
        }
    }

    static bool Fits(Item item, QuickActionSlot slot) => slot.slotDataType == ConfigEnum.SlotDataType.Item
        && WeaponWheel.Takes(slot, item.ItemBase!) && !HasAny(item, slot.excludeFlags);
}
