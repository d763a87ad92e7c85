using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Shops;

/// <summary>Loads the goods of shops and sends purchases to the server. The server then updates the player's money and bag.</summary>
public sealed class StoreShopOperation : StoreOperation<StoreShopData>
{
    /// <summary>Whether a purchase is in progress. Another one isn't possible until it ends.</summary>
    public bool IsBusy { get; private set; }

    /// <summary>Loads the goods of a shop. If that fails, the list is empty and the player has seen the reason.</summary>
    public async Task GetGlobalShopData(int shop, ulong entity = 0)
    {
        (data.CurStoreId, data.Entity) = (shop, entity);
        data.Clear();
        await Load(shop, entity);
    }

    /// <summary>Loads the current goods. If they are the same as before, only their stock changes.</summary>
    async Task Load(int shop, ulong entity)
    {
        var answer = entity == 0 ? await NetCmd.GetGlobalShop(new GetGlobalShopReq { GlobalShopId = shop })
            : await NetCmd.GetShopGoodList(new GetShopGoodListReq { ShopEntity = entity });
        if (data.CurStoreId != shop || data.Entity != entity || !answer.IsOk())
            return;
        if (answer.Data.ItemList.Select(static good => good.GoodId).SequenceEqual(data.ShopGoodList.Select(static good => good.GoodId)))
        {
            foreach (var good in data.ShopGoodList)
                good.AllNum = answer.Data.ItemList[good.GoodIndex].AllNum;
            return;
        }
        data.Clear();
        foreach (var good in answer.Data.ItemList)
            if (ConfigLoader.ShopGoodMap.TryGetValue(good.GoodId, out var row))
                data.ShopGoodList.Add(new ShopGoodData(good.GoodIndex, row, good.AllNum, good.ItemInfo?.Item?.Quantity ?? 1));
            else
                MLog.Error?.Log(LogModule.Shop + $"The shop {shop} sells {good.GoodId}, which has no row");
    }

    /// <summary>
    /// Buys all goods of an order, or none of them. Returns false if the purchase was refused; the player has then seen the reason. Vending
    /// machines choose the good themselves, so their order is empty.
    /// </summary>
    public async Task<bool> Buy(params (ShopGoodData Good, int Count)[] order)
    {
        if (IsBusy)
            return false;
        foreach (var kind in order.GroupBy(static line => line.Good.Currency))
            if (!Payment.IsCovered(kind.Sum(static line => line.Good.Price * line.Count), kind.Key))
                return false;
        IsBusy = true;
        try
        {
            var list = new PBList<PurchaseGoodItem>();
            foreach (var (good, count) in order)
                list.Add(new PurchaseGoodItem { GoodIndex = good.GoodIndex, PurchaseNum = count });
            var answer = data.Entity == 0
                ? await NetCmd.PurchaseGoodGlobal(new PurchaseGoodGlobalReq { ShopId = data.CurStoreId, PurchaseList = list })
                : await NetCmd.PurchaseGood(new PurchaseGoodReq { ShopEntity = data.Entity, PurchaseList = list });
            if (answer.IsOk())
                AudioManager.PlayPurchaseSound();
            // Other players buy from the same stock, and shops renew their goods. The order may have been refused because of that.
            if (!answer.IsOk() || data.ShopGoodList.Exists(static good => good.AllNum < ShopRules.Plenty))
            {
                await Load(data.CurStoreId, data.Entity);
                EventManager.SendEvent(ShopEvents.GoodsChanged);
            }
            return answer.IsOk();
        }
        finally
        {
            IsBusy = false;
        }
    }
}
