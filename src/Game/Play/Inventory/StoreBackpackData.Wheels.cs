using Veyra.Config;
using Item = Veyra.Play.Inventory.Item;

namespace Veyra.Play.Inventory;

/// The wheels from which he takes things into his hands. The first fills itself with what fits its slots.
public sealed partial class StoreBackpackData
{
    /// The cells to choose from in each slot of each wheel.
    public Dictionary<int, List<int>[]> WheelToItems { get; } = [];

    /// Which of them is chosen; -1 for none.
    public Dictionary<int, int[]> WheelSelectedIndex { get; } = [];

    /// The slot in use, by its place on the wheel.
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

    /// -1, and a line in the log, where there is nothing.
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
