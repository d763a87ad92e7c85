using Veyra.Protocol;

namespace PicturesTests;

/// <summary>The player's bag with some found items, a tin selected.</summary>
public class Bag : GamePicture
{
    protected override async Task Open()
    {
        Veyra.Config.ConfigBuilder.BuildCommonColor();
        await Talk.Begin();
        var bag = new BackpackProto { MaxSize = 40, IsFull = true, CurrentSize = 7.3 };
        foreach (var (item, count) in new[] { (202, 2), (201, 6), (203, 1), (205, 3), (207, 4), (209, 1), (210, 1), (211, 1), (212, 2) })
            bag.BackCellList.Add(new BackpackCellProto
                { CellIndex = bag.BackCellList.Count, ItemInfo = new ItemProto { Item = new NormalItemProto { PropId = item, Quantity = count } } });
        StoreManager.Backpack.Op.UpdateFromNetData(bag);
        await UIManager.Open<InventoryPanel>();
    }
}
