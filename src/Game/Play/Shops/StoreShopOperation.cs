using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Shops;

/// The one way to buy. What the player then has and has left, the server tells by itself.
public sealed class StoreShopOperation : StoreOperation<StoreShopData>
{
    /// A purchase is under way: the next one waits for what it brings.
    public bool IsBusy { get; private set; }

    /// The goods of this shop, at this thing if it stands somewhere. Where they can't be had there are none, and the player has read why.
    public async Task GetGlobalShopData(int shop, ulong entity = 0)
    {
        (data.CurStoreId, data.Entity) = (shop, entity);
        data.Clear();
        var answer = entity == 0 ? await NetCmd.GetGlobalShop(new GetGlobalShopReq { GlobalShopId = shop })
            : await NetCmd.GetShopGoodList(new GetShopGoodListReq { ShopEntity = entity });
        if (data.CurStoreId != shop || data.Entity != entity || !answer.IsOk())
            return;
        data.Clear();
        foreach (var good in answer.Data.ItemList)
            if (ConfigLoader.ShopGoodMap.TryGetValue(good.GoodId, out var row))
                data.ShopGoodList.Add(new ShopGoodData(good.GoodIndex, row, good.AllNum, good.ItemInfo?.Item?.Quantity ?? 1));
            else
                MLog.Error?.Log(LogModule.Shop + $"The shop {shop} sells {good.GoodId}, which has no row");
    }

    /// All of it or nothing. The player has read why he was refused. Without an order a machine decides.
    public async Task<bool> Buy(params (ShopGoodData Good, int Count)[] order)
    {
        if (IsBusy)
            return false;
        foreach (var kind in order.GroupBy(static line => line.Good.Currency))
            if (kind.Sum(static line => line.Good.Price * line.Count) > MoneyManager.GetMoney(kind.Key))
            {
                MuiUtil.Refuse(kind.Key == ConfigEnum.MoneyType.Diamond ? "#钻石余额不足，无法购买" : "#银行账户余额不足，无法购买");
                return false;
            }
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
            return answer.IsOk();
        }
        finally
        {
            IsBusy = false;
        }
    }
}
