/*
 * Applies the server's bag and wheel messages to the shared bag data and turns the differences
 * into events. A bag message changes single cells first and then compares the totals per item with
 * those from before. A wheel message translates the server's slot ids and cell indexes into
 * positions within the lists of the bag data. The other public methods only send requests and
 * reduce the result to success or failure.
 */
using Veyra.Framework.Manager;
using Veyra.Gameplay.Config;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.UI;

/// Keeps the bag as the server has it. Requests change nothing here: the server's next message does.
public sealed class StoreBackpackOperation : StoreOperation<StoreBackpackData>
{
    const int WeaponWheel = 1;

    /// <summary>
    /// Totals per item id from before the current bag message, kept as a field only to reuse the
    /// memory.
    /// </summary>
    readonly Dictionary<int, int> earlier = [];

    public void UpdateFromNetData(BackpackProto message)
    {
        if (message.IsFull)
            _data.ClearAll();
        _data.MaxSlotCount = message.MaxSize;
        Replace(_data.ShowRequiredFlag, message.ShowRequireFlag);
        Replace(_data.ShowExcludeFlag, message.ShowExcludeFlag);
        // Has to be a copy, since the cells below change the totals.
        earlier.Clear();
        foreach (var (id, amount) in _data.ItemAmounts)
            earlier[id] = amount;
        // Only the listed cells change; one that comes without an item is emptied.
        for (var i = 0; i < message.BackCellList.Count; i++)
        {
            var cell = message.BackCellList[i];
            if (cell.ItemInfo == null)
                _data.RemoveItem(cell.CellIndex);
            else if (_data.Items.ContainsKey(cell.CellIndex))
                UpdateItem(cell.CellIndex, cell.ItemInfo);
            else
                _data.AddItem(cell.ItemInfo, cell.CellIndex);
        }
        _data.TakeMoney();
        (_data.CurrentSize, _data.ShowCurrentSize) = (message.CurrentSize, message.ShowCurrentSize);
        // Compares totals, not cells: a stack that moves to another cell reports nothing, while 3
        // pieces that become 5 send AddItem with 2. After a full message the whole bag would count
        // as gained, so it reports none.
        if (!message.IsFull)
            foreach (var (id, amount) in _data.ItemAmounts)
                if (amount - earlier.GetValueOrDefault(id) is var gained and > 0)
                    EventManager.SendEvent(EventId.AddItem, id, gained);
        // Refreshed before AnyItemUpdate, so that its listeners find the list up to date.
        _data.RefreshPocketItemIndexList();
        EventManager.SendEvent(EventId.AnyItemUpdate);
    }

    /// <summary>
    /// The cell must already hold an item, or the lookup throws.
    /// </summary>
    public void UpdateItem(int cell, ItemProto message)
    {
        var item = _data.Items[cell];
        // Another kind of item has taken the cell, so the entry is replaced as a whole and none of
        // the events below are sent.
        if (item.CfgId != ItemProtoExItemProtoEx.GetItemCfgId(message))
        {
            _data.RemoveItem(cell);
            _data.AddItem(message, cell);
            return;
        }
        // The cell and the total of its item id must move by the same difference, or they drift
        // apart: 10 pieces that become 7 give -3 for both.
        var delta = ItemProtoExItemProtoEx.GetAmount(message) - item.Amount;
        item.SetAmount(item.Amount + delta);
        _data.AddMount(item.CfgId, delta);
        item.SetDurability(ItemProtoExItemProtoEx.GetDurability(message));
        item.TryUpdateAttributes(ItemProtoExItemProtoEx.GetAttributes(message));
        // A rise sends nothing here, because UpdateFromNetData reports gains from the totals. An
        // equal amount still sends UpdateItem, as durability or attributes may differ.
        if (delta < 0)
            EventManager.SendEvent(EventId.RemoveItem, item.CfgId, -delta);
        else if (delta == 0)
            EventManager.SendEvent(EventId.UpdateItem, item.CfgId, cell);
    }

    /// After the bag, whose cells it names.
    public void UpdateWheelData(CommonWheelCompProto message)
    {
        for (var i = 0; i < message.WheelList.Count; i++)
        {
            var wheel = message.WheelList[i];
            if (!ConfigLoader.QuickActionPanelMap.TryGetValue(wheel.WheelCfgId, out var panel) || !_data.WheelToItems.TryGetValue(wheel.WheelCfgId, out var items))
                continue;
            // The selection is stored as a position among the slot's cells: with cells 4 and 9,
            // cell 9 gives 1, an unlisted cell 6 falls back to 0, and a slot without cells gives
            // -1.
            for (var slot = 0; slot < wheel.SlotList.Count; slot++)
                if (panel.slots.IndexOf(wheel.SlotList[slot].SlotCfgId) is var place and >= 0)
                    _data.WheelSelectedIndex[wheel.WheelCfgId][place] = items[place].Count == 0 ? -1 : Math.Max(0, items[place].IndexOf(wheel.SlotList[slot].BackpackCellIndex));
            // Despite its name, NowActiveSlotIndex is looked up as a slot's config id; the result
            // is its position in the panel.
            var active = panel.slots.IndexOf(wheel.NowActiveSlotIndex);
            // An unknown slot, or an item slot with nothing in it, gives way to the panel's
            // initial slot. Slots of other types may be active while empty.
            if (active < 0 || ConfigLoader.QuickActionSlotMap[panel.slots[active]].slotDataType == ConfigEnum.SlotDataType.Item && items[active].Count == 0)
                active = panel.initSlotIdx;
            // Compared before the old value is overwritten, so that a repeated message sends no
            // event.
            var isChanged = _data.WheelCurSlotId[wheel.WheelCfgId] != active;
            _data.WheelCurSlotId[wheel.WheelCfgId] = active;
            if (isChanged && wheel.WheelCfgId == WeaponWheel)
                EventManager.SendEvent(EventId.WheelWeaponChanged);
        }
    }

    public void UseItem(int cell, Action<bool>? callback) => NetCmd.UseProps(new UsePropsReq { CellIndex = cell }, Told(callback));

    public void DropItem(int cell, int amount, Action<bool>? callback) => NetCmd.DropItem(new DropItemReq { SourceCellIndex = cell, Quantity = amount }, Told(callback));

    public void DropDungeonItem(int cell, int amount, Action<bool>? callback) =>
        NetCmd.DropDungeonItem(new DropDungeonItemReq { FromBackpack = new ItemSlotInfo { CellIndex = cell, ItemNum = amount } }, Told(callback));

    public void MoveItemToVehicle(int cell, int amount, Action<bool>? callback) =>
        NetCmd.TransferItem(new TransferItemReq { BackpackToVehicle = new ItemSlotInfo { CellIndex = cell, ItemNum = amount } }, Told(callback));

    /// The player reads how it went.
    public void SellItem(int cell, int amount) => NetCmd.SellItemPatch(
        new SellItemPatchReq { SellItemList = { new SellItemInfo { CellIndex = cell, ItemNum = amount } } },
        static result => MuiUtil.ShowNotification(result.IsOk() ? "#SellItemsSuccess" : "#SellItemsFailed", true));

    /// <summary>
    /// A missing callback stays null instead of being wrapped, since the wrapper would call it.
    /// </summary>
    internal static Action<Result<NullRes>>? Told(Action<bool>? callback) => callback == null ? null : result => callback(result.IsOk());

    static void Replace(HashSet<int> flags, PBList<int> values)
    {
        flags.Clear();
        for (var i = 0; i < values.Count; i++)
            flags.Add(values[i]);
    }
}
