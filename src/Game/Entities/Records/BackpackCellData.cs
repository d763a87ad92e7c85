/*
 * Keeps a cell's item and amount from before an update, so that the signal sent afterwards carries
 * the old values beside the cell. An empty cell counts as 0 and 0.
 */
using Veyra.Framework.Lib;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld;

public partial class BackpackCellData
{
    int earlierItem, earlierAmount;

    partial void OnUpdating(BackpackCellProto message) => (earlierItem, earlierAmount) = (ItemData?.GetItemCfgId ?? 0, ItemData?.GetAmount ?? 0);

    partial void OnUpdated(BackpackCellProto message) => Notify(DataSignalType.BackpackCellUpdate, earlierItem, earlierAmount, this);
}
