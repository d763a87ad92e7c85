/*
 * Applies the server's vehicle messages to the trunk, which is a StoreBackpackData of its own, and
 * sends requests to drop its items or move them to the bag. Listeners get one event after all
 * cells are applied.
 */
using Veyra.Protocol;

namespace Veyra.Play.Inventory;

public sealed class StoreTrunkOperation : StoreOperation<StoreTrunkData>
{
    public void UpdateFromNetData(VehicleBackpackProto message)
    {
        // A message without a backpack leaves the trunk as it is and sends no event.
        if (message.Backpack is not { } backpack)
            return;
        if (backpack.IsFull)
            data.Trunk.ClearAll();
        data.Trunk.MaxSlotCount = backpack.MaxSize;
        for (var i = 0; i < backpack.BackCellList.Count; i++)
        {
            var cell = backpack.BackCellList[i];
            // A filled cell is emptied even if only its amount changed, because AddItem needs a
            // free cell.
            if (data.Trunk.Items.ContainsKey(cell.CellIndex))
                data.Trunk.RemoveItem(cell.CellIndex);
            if (cell.ItemInfo != null)
                data.Trunk.AddItem(cell.ItemInfo, cell.CellIndex);
        }
        EventManager.SendEvent(InventoryEvents.AnyVehicleItemUpdate);
    }

    public void DropDungeonItem(int cell, int amount, Action<bool>? callback) =>
        NetCmd.DropDungeonItem(new DropDungeonItemReq { FromVehicle = new ItemSlotInfo { CellIndex = cell, ItemNum = amount } },
            StoreBackpackOperation.Told(callback));

    public void MoveItemToBackpack(int cell, int amount, Action<bool>? callback) =>
        NetCmd.TransferItem(new TransferItemReq { VehicleToBackpack = new ItemSlotInfo { CellIndex = cell, ItemNum = amount } },
            StoreBackpackOperation.Told(callback));
}
