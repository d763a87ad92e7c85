using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Shops;

public sealed class StoreShopOperation : StoreOperation<StoreShopData>
{
    /// The goods of this shop. Where they can't be had there are none, and the player has read why.
    public async Task GetGlobalShopData(int shop)
    {
        data.CurStoreId = shop;
        data.Clear();
        var answer = await NetCmd.GetGlobalShop(new GetGlobalShopReq { GlobalShopId = shop });
        if (data.CurStoreId != shop || !answer.IsOk())
            return;
        foreach (var good in answer.Data.ItemList)
            if (ConfigLoader.ShopGoodMap.TryGetValue(good.GoodId, out var row))
                data.ShopGoodList.Add(new ShopGoodData(good.GoodIndex, row));
            else
                MLog.Error?.Log(LogModule.Shop + $"The shop {shop} sells {good.GoodId}, which has no row");
    }

    /// One piece, which is paid and put on at once.
    public async Task<bool> Buy(ShopGoodData good)
    {
        var answer = await NetCmd.PurchaseGoodGlobal(new PurchaseGoodGlobalReq
        {
            ShopId = data.CurStoreId, PurchaseList = { new PurchaseGoodItem { GoodIndex = good.GoodIndex, PurchaseNum = 1 } },
        });
        if (answer.IsOk())
            AudioManager.PlayPurchaseSound();
        return answer.IsOk();
    }
}
