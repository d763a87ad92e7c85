/*
 * Fills the backpack with four items, opens the loot panel and then changes the first item under
 * it. Both steps go through UpdateFromNetData with messages made by Bag, so the panel gets its
 * news the way it would from the network.
 */
using Veyra.Protocol;
using static Veyra.Config.ConfigConst;

namespace PicturesTests;

/// <summary>Four finds. The first one was appraised a moment ago and turned out to be worth little.</summary>
public class Finds : GamePicture
{
    protected override async Task Open()
    {
        Veyra.Config.ConfigBuilder.BuildCommonColor();
        await Talk.Begin();
        StoreManager.Backpack.Op.UpdateFromNetData(Bag((271, 1), (272, 1), (273, 1), (271, 1)));
        await UIManager.Open<UnlockLootPanel>();
        await Frame.Delay(0.5f);
        var news = Bag((271, 1));
        // Marks the message as a partial one. Left at true, it would describe a whole bag with a
        // single item.
        news.IsFull = false;
        foreach (var (key, value) in new[]
            { (GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_APPRAISED, 1d), (GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_PRICE, 24),
            (GameplayFlag.GAS_ATTRIBUTE_ITEM_TREASURE_ARTWORKAUTHENTIC, 0) })
            news.BackCellList[0].ItemInfo!.Item!.Attributes.Add(new AttributeProto { Key = key, BaseValue = value, CurrentValue = value });
        StoreManager.Backpack.Op.UpdateFromNetData(news);
    }

    /// <summary>
    /// Cells are numbered in the order of the arguments, from 0. A bag of one item therefore
    /// addresses cell 0, the first find.
    /// </summary>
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
