using Veyra.Protocol;
using static Veyra.Config.ConfigConst;

namespace PicturesTests;

/// <summary>Sealed finds, and an appraised one.</summary>
public class Finds : GamePicture
{
    protected override async Task Open()
    {
        Veyra.Config.ConfigBuilder.BuildCommonColor();
        await Talk.Begin();
        var bag = Bag((271, 1), (272, 1), (273, 1), (271, 1));
        foreach (var (key, value) in new[]
            { (GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_APPRAISED, 1d), (GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_PRICE, 240),
            (GameplayFlag.GAS_ATTRIBUTE_ITEM_TREASURE_ARTWORKAUTHENTIC, 1) })
            bag.BackCellList[0].ItemInfo!.Item!.Attributes.Add(new AttributeProto { Key = key, BaseValue = value, CurrentValue = value });
        StoreManager.Backpack.Op.UpdateFromNetData(bag);
        await UIManager.Open<UnlockLootPanel>();
    }

    internal static BackpackProto Bag(params (int Item, int Count)[] items)
    {
        var bag = new BackpackProto { MaxSize = 40, IsFull = true };
        foreach (var (item, count) in items)
            bag.BackCellList.Add(new BackpackCellProto
                {
                    CellIndex = bag.BackCellList.Count,
                    ItemInfo = new ItemProto { Item = new NormalItemProto { PropId = item, Quantity = count } },
                });
        return bag;
    }
}
