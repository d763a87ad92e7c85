/*
 * Remembers a cell's item and amount before a message is applied and sends them with the cell
 * afterwards, so that handlers can compare old and new.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class BackpackCellData
{
    int earlierItem, earlierAmount;

    partial void OnUpdating(BackpackCellProto message)
    {
        // An empty cell counts as item 0 with amount 0.
        earlierItem = ItemData?.GetItemCfgId ?? 0;
        earlierAmount = ItemData?.GetAmount ?? 0;
    }

    partial void OnUpdated(BackpackCellProto message) => Notify(DataSignalType.BackpackCellUpdate, earlierItem, earlierAmount, this);
}
