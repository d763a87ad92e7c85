using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// Sells clothes and looks. Who has paid wears at once what he has bought. He hears of it by what changed, so that he can ask again
/// when an answer got lost: what he owns or wears costs nothing.
sealed class Shops : Feature
{
    /// What it sells is worn until one wants to look otherwise, and isn't owned.
    const int Salon = 4;

    readonly Dictionary<int, Good[]> shops;

    public Shops(GameServer server) : base(server)
    {
        shops = server.Tables.ShopGood.Values.OrderBy(static row => row.id).GroupBy(static row => row.randomPoolId)
            .ToDictionary(static shop => shop.Key, shop => shop.Select(Complete).OfType<Good>().ToArray());
        Answer(SceneCmd.GetGlobalShop, List);
        Answer(SceneCmd.PurchaseGoodGlobal, Buy);
        Answer(SceneCmd.UnlockSalonItme, Unlock);
    }

    GetShopGoodListRes List(Citizen citizen, GetGlobalShopReq request)
    {
        var list = new GetShopGoodListRes();
        foreach (var good in shops.GetValueOrDefault(request.GlobalShopId) ?? throw NotOffered())
            list.ItemList.Add(new ShopGoodInfo
            {
                GoodId = good.Row, GoodIndex = list.ItemList.Count, AllNum = 1,
                ItemInfo = new ItemProto { Item = new NormalItemProto { PropId = good.Item, Quantity = 1 } },
            });
        return list;
    }

    void Buy(Citizen citizen, PurchaseGoodGlobalReq request)
    {
        if (request.PurchaseList.Count != 1 || request.PurchaseList[0].PurchaseNum != 1)
            throw NotOffered();
        var good = Find(request.ShopId, request.PurchaseList[0].GoodIndex);
        if (!Clothes.Fits(citizen.Role.Gender, good.Part))
            throw new RefusedException($"{good.Part.id} doesn't fit him.", Refusal.NotHisToWear);
        var isSalon = request.ShopId == Salon;
        if (isSalon && good.Costs.Length > 1 && !Unlocked(citizen).UnlockedItems.Contains(good.Item))
            throw new RefusedException($"{good.Item} isn't unlocked.", Refusal.TooFewThings);
        var owned = citizen.Belongings.ClothingBackpackInfo!;
        var isHis = owned.OwnedClothingItems.Contains(good.Item)
            || citizen.Role.Parts.Contains(((int)good.Part.partType, good.Part.id));
        var news = new UserDataProto();
        // Written at once, or not at all.
        Server.Database.Things.Together(() =>
        {
            if (!isHis)
                Server.Features.Get<Belongings>().Pay(citizen, isSalon ? good.Costs[..1] : good.Costs, news);
            if (!isSalon && !owned.OwnedClothingItems.Contains(good.Item))
                owned.OwnedClothingItems.Add(good.Item);
            Server.Features.Get<Belongings>().Save(citizen);
            Server.Features.Get<Clothes>().PutOn(citizen, good.Part);
            return true;
        });
        if (!isSalon)
            news.ClothingBackpackInfo = owned;
        citizen.Session.Push(SceneCmd.UpdateUserData, news);
    }

    /// For things; then it is sold for money. He hears of the list in any case, since there is no answer.
    void Unlock(Citizen citizen, UnlockSalonItmeReq request)
    {
        var news = new UserDataProto();
        try
        {
            var good = Find(request.ShopId, request.GoodIndex);
            if (request.ShopId != Salon || good.Costs.Length == 1 || Unlocked(citizen).UnlockedItems.Contains(good.Item))
                return;
            Server.Features.Get<Belongings>().Pay(citizen, good.Costs[1..], news);
            Unlocked(citizen).UnlockedItems.Add(good.Item);
            Server.Features.Get<Belongings>().Save(citizen);
        }
        finally
        {
            news.SalonStoreUnlockedInfo = Unlocked(citizen);
            citizen.Session.Push(SceneCmd.UpdateUserData, news);
        }
    }

    static SalonStoreUnlockedProto Unlocked(Citizen citizen)
    {
        citizen.Belongings.SalonStoreUnlockedInfo ??= new();
        return citizen.Belongings.SalonStoreUnlockedInfo!;
    }

    Good Find(int shop, int index) => shops.TryGetValue(shop, out var goods) && index >= 0 && index < goods.Length ? goods[index]
        : throw NotOffered();

    /// Null when something of it has no row. The builder has said so.
    Good? Complete(ShopGood row)
    {
        var costs = row.costId.Select(Server.Tables.Cost.GetValueOrDefault).OfType<Cost>().ToArray();
        return costs.Length > 0 && costs.Length == row.costId.Count && Server.Tables.Item.TryGetValue(row.itemId, out var item)
            && Server.Tables.AvatarPart.TryGetValue(item.avaterId, out var part) ? new Good(row.id, item.id, part, costs) : null;
    }

    static RefusedException NotOffered() => new("Nobody sells that.", Refusal.NotOffered);

    /// What it costs is money first, and then things to hand over.
    sealed record Good(int Row, int Item, Config.AvatarPart Part, Cost[] Costs);
}
