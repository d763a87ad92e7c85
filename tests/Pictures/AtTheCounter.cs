using Veyra.Config;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>The goods of a shop's counter with one of them chosen, and the player's items that the shop buys.</summary>
public class AtTheCounter : GamePicture
{
    protected virtual bool IsSelling => false;

    protected override async Task Open()
    {
        ConfigBuilder.BuildCommonColor();
        await Talk.Begin();
        await MoneyManager.CreateInstance();
        MoneyManager.UpdateFromNetData(new WalletProto { MoneyList = { new MoneyProto { MoneyType = 1, Quantity = 12_50 } } });
        var bag = Finds.Bag((202, 2), (201, 6), (203, 1), (205, 3), (209, 1), (210, 1), (211, 1), (212, 2));
        StoreManager.Backpack.Op.UpdateFromNetData(bag);
        foreach (var row in ConfigLoader.ShopGoodMap.Values.Where(static row => row.randomPoolId == 33))
            StoreManager.Shop.Data.ShopGoodList.Add(new ShopGoodData(StoreManager.Shop.Data.ShopGoodList.Count, row));
        var panel = await UIManager.Open<SupplyStorePanel>(showPanel: false);
        panel!.OpenSelling = IsSelling;
        panel.RootElement!.IsShown = true;
        panel.ShowGoods();
    }
}

public class SellingAtTheCounter : AtTheCounter
{
    protected override bool IsSelling => true;
}
