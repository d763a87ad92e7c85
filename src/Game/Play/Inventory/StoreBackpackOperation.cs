/*
 * A bag message is replayed cell by cell onto StoreBackpackData, and the totals before and after
 * it decide which gains are announced. A wheel message then translates the server's slots and
 * cells into positions in the wheel lists that the bag's update has filled. The request methods
 * send a cell and mostly an amount; Told reduces the server's answer to success or failure for the
 * callback, and the trunk's operation shares it.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Inventory;

/// <summary>
/// Keeps the client's bag equal to the server's, and sends requests about items. Requests change nothing here; the server's next message
/// does.
/// </summary>
public sealed class StoreBackpackOperation : StoreOperation<StoreBackpackData>
{
    /// <summary>
    /// Totals by item id from before the current message. The dictionary is kept between calls and
    /// refilled in each.
    /// </summary>
    readonly Dictionary<int, int> earlier = [];

    public void UpdateFromNetData(BackpackProto message)
    {
        // A full message lists the whole bag, so the old content goes first. Otherwise only the
        // listed cells change.
        if (message.IsFull)
            data.ClearAll();
        data.MaxSlotCount = message.MaxSize;
        Replace(data.ShowRequiredFlag, message.ShowRequireFlag);
        Replace(data.ShowExcludeFlag, message.ShowExcludeFlag);
        // Copied before the cells are applied, because ItemAmounts changes along with them.
        earlier.Clear();
        foreach (var (id, amount) in data.ItemAmounts)
            earlier[id] = amount;
        for (var i = 0; i < message.BackCellList.Count; i++)
        {
            // Report only when a cell turns from filled to empty or from empty to filled; a new
            // amount in a filled cell doesn't count. It must come before the change, since it
            // reads the id of a removed item from the bag.
            var cell = message.BackCellList[i];
            // A message with the whole bag doesn't mean that its items are new.
            if (!message.IsFull && cell.ItemInfo == null != !data.Items.ContainsKey(cell.CellIndex))
                Report(cell);
            if (cell.ItemInfo == null)
                data.RemoveItem(cell.CellIndex);
            else if (data.Items.ContainsKey(cell.CellIndex))
                UpdateItem(cell.CellIndex, cell.ItemInfo);
            else
                data.AddItem(cell.ItemInfo, cell.CellIndex);
        }
        // Runs after the loop, so that cash spread over several cells counts as one change.
        data.TakeMoney();
        data.CurrentSize = message.CurrentSize;
        data.ShowCurrentSize = message.ShowCurrentSize;
        // Gains come from totals, not cells: 20 becoming 50 announces 30, and a stack that merely
        // moves to another cell announces no gain.
        if (!message.IsFull)
            foreach (var (id, amount) in data.ItemAmounts)
                if (amount - earlier.GetValueOrDefault(id) is var gained and > 0)
                    EventManager.SendEvent(InventoryEvents.AddItem, id, gained);
        // Uses the flags replaced above, and comes before the event so that listeners read a
        // current pocket list.
        data.RefreshPocketItemIndexList();
        EventManager.SendEvent(InventoryEvents.AnyItemUpdate);
    }

    /// <summary>
    /// The cell must be filled, or the lookup throws.
    /// </summary>
    public void UpdateItem(int cell, ItemProto message)
    {
        var item = data.Items[cell];
        if (item.CfgId != ItemProtoExItemProtoEx.GetItemCfgId(message))
        {
            // Another kind of item took the cell. Removing and adding moves the totals, the cells
            // by id and the wheel to the new id.
            data.RemoveItem(cell);
            data.AddItem(message, cell);
            return;
        }
        // Taken before SetAmount overwrites the old amount: 10 becoming 7 gives -3, which lowers
        // the total and is announced as 3 removed.
        var delta = ItemProtoExItemProtoEx.GetAmount(message) - item.Amount;
        item.SetAmount(item.Amount + delta);
        data.AddMount(item.CfgId, delta);
        item.SetDurability(ItemProtoExItemProtoEx.GetDurability(message));
        item.TryUpdateAttributes(ItemProtoExItemProtoEx.GetAttributes(message));
        // A gain sends nothing here, because UpdateFromNetData announces it from the totals. An
        // unchanged amount sends UpdateItem, as durability or attributes may differ.
        if (delta < 0)
            EventManager.SendEvent(InventoryEvents.RemoveItem, item.CfgId, -delta);
        else if (delta == 0)
            EventManager.SendEvent(InventoryEvents.UpdateItem, item.CfgId, cell);
    }

    /// <summary>Updates the wheels. Must be called after the bag's update, since the message refers to its cells.</summary>
    public void UpdateWheelData(CommonWheelCompProto message)
    {
        for (var i = 0; i < message.WheelList.Count; i++)
        {
            var wheel = message.WheelList[i];
            if (!ConfigLoader.QuickActionPanelMap.TryGetValue(wheel.WheelCfgId, out var panel)
                || !data.WheelToItems.TryGetValue(wheel.WheelCfgId, out var items))
                continue;
            // This is the stored array itself, so the loop below writes straight into the data.
            // The old slot and choice must therefore be noted first.
            var chosen = data.WheelSelectedIndex[wheel.WheelCfgId];
            var before = (data.WheelCurSlotId[wheel.WheelCfgId], chosen[data.WheelCurSlotId[wheel.WheelCfgId]]);
            // Slots are matched by their id, so the server's order doesn't matter. With cells 4, 9
            // and 12 in a slot, cell 9 gives 1; a cell missing from the list gives 0, the first
            // item; an empty slot or a negative cell gives -1.
            for (var slot = 0; slot < wheel.SlotList.Count; slot++)
                if (panel.slots.IndexOf(wheel.SlotList[slot].SlotCfgId) is var place and >= 0)
                    chosen[place] = items[place].Count == 0 || wheel.SlotList[slot].BackpackCellIndex < 0 ? -1
                        : Math.Max(0, items[place].IndexOf(wheel.SlotList[slot].BackpackCellIndex));
            // The value is looked up among the slot ids, not used as a position. An unknown slot,
            // or an item slot with nothing in it, falls back to the panel's initial slot.
            var active = panel.slots.IndexOf(wheel.NowActiveSlotIndex);
            if (active < 0 || ConfigLoader.QuickActionSlotMap[panel.slots[active]].slotDataType == ConfigEnum.SlotDataType.Item
                && items[active].Count == 0)
                active = panel.initSlotIdx;
            data.WheelCurSlotId[wheel.WheelCfgId] = active;
            if (before != (active, chosen[active]) && wheel.WheelCfgId == WeaponWheel.Number)
                EventManager.SendEvent(InventoryEvents.WheelWeaponChanged);
        }
    }

    /// <summary>Asks the server to use up an item, such as food, drink or medicine. Plays its sound once the server has agreed.</summary>
    public void UseItem(int cell, Action<bool>? callback)
    {
        // Read before the request, because the cell may be empty or hold something else when the
        // answer arrives.
        var used = data.Items[cell].CfgId;
        NetCmd.UseProps(new UsePropsReq { CellIndex = cell }, result =>
        {
            if (result.IsOk())
                AudioManager.PlayItemUseSound(used);
            callback?.Invoke(result.IsOk());
        });
    }

    /// <summary>Takes an item out of the bag into the hand: a weapon, a throwable or a small item.</summary>
    public void TakeInHand(Item item)
    {
        // An item already among the held ones is switched to directly, unless it is throwable.
        // Otherwise the server is asked to put it in the first weapon slot that lists its cell;
        // with no such slot, nothing happens.
        var slot = Array.FindIndex(data.WheelToItems[WeaponWheel.Number], cells => cells.Contains(item.Index));
        if (DataManager.Player?.EquipProto?.HandItemList.FindIndex(held => held?.NormalItem?.PropId == item.CfgId) is >= 0 and var place
            && !Thrown.IsThrowable(item.CfgId))
            PlayerManager.Controller?.HoldComp.ChangeHold(place);
        else if (slot >= 0)
            NetCmd.AddItemToCommonWheel(new AddItemToCommonWheelReq
                { WheelCfgId = WeaponWheel.Number, SlotCfgId = ConfigLoader.QuickActionPanelMap[WeaponWheel.Number].slots[slot],
                BackpackCellIndex = item.Index }).Forget();
    }

    public void DropItem(int cell, int amount, Action<bool>? callback) =>
        NetCmd.DropItem(new DropItemReq { SourceCellIndex = cell, Quantity = amount }, Told(callback));

    public void DropDungeonItem(int cell, int amount, Action<bool>? callback) =>
        NetCmd.DropDungeonItem(new DropDungeonItemReq { FromBackpack = new ItemSlotInfo { CellIndex = cell, ItemNum = amount } },
            Told(callback));

    /// <summary>
    /// The field that is filled gives the direction; the trunk sends the same request with
    /// VehicleToBackpack.
    /// </summary>
    public void MoveItemToVehicle(int cell, int amount, Action<bool>? callback) =>
        NetCmd.TransferItem(new TransferItemReq { BackpackToVehicle = new ItemSlotInfo { CellIndex = cell, ItemNum = amount } },
            Told(callback));

    /// <summary>Sells an item, and tells the player whether that worked.</summary>
    public void SellItem(int cell, int amount) => NetCmd.SellItemPatch(
        new SellItemPatchReq { SellItemList = { new SellItemInfo { CellIndex = cell, ItemNum = amount } } },
        static result => MuiUtil.ShowNotification(result.IsOk() ? "#SellItemsSuccess" : "#SellItemsFailed", true));

    /// <summary>Reports to the statistics that a cell was emptied or filled.</summary>
    void Report(BackpackCellProto cell)
    {
        // The message for an emptied cell carries no item, so its id comes from the bag.
        var id = cell.ItemInfo == null ? data.Items[cell.CellIndex].CfgId : ItemProtoExItemProtoEx.GetItemCfgId(cell.ItemInfo);
        Trace.PostEvent(cell.ItemInfo == null ? "RemoveItem" : "AddItem", $"{DayTimeManager.GetServerTimeSeconds()}",
            new Dictionary<string, string> { ["itemId"] = $"{id}" });
    }

    internal static Action<Result<NullRes>>? Told(Action<bool>? callback) => callback == null ? null : result => callback(result.IsOk());

    /// <summary>
    /// Refills the set in place, since the flag properties have no setter.
    /// </summary>
    static void Replace(HashSet<int> flags, PBList<int> values)
    {
        flags.Clear();
        for (var i = 0; i < values.Count; i++)
            flags.Add(values[i]);
    }
}
