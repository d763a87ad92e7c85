using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>
/// Runs the shops. Things are in the bag as soon as they are paid for; clothes and haircuts are worn at once. Clients are told only what
/// has changed, so they can repeat a request whose answer got lost.
/// </summary>
sealed class Shops : Feature
{
    /// <summary>Maximum distance in metres from a shop's counter or machine.</summary>
    const float Reach = 10;

    /// <summary>Maximum number of different articles in one order.</summary>
    const int MostGoods = 100;

    readonly Dictionary<int, Store> stores;
    readonly Shelf<Stock> stock;

    public Shops(GameServer server) : base(server)
    {
        stock = new(server.Database, "stock");
        var pools = server.Tables.ShopGood.Values.OrderBy(static row => row.id).GroupBy(static row => row.randomPoolId)
            .ToDictionary(static pool => pool.Key, pool => pool.Select(Complete).OfType<Good>().ToArray());
        stores = server.Tables.Shop.Values.ToDictionary(static row => row.id, row => new Store(row, pools));
        foreach (var store in stores.Values)
            if (store.IsLimited && stock.Find((ulong)store.Id) is { } kept)
                store.Read(kept);
        Answer(SceneCmd.GetGlobalShop, (citizen, request) => List(citizen, Enter(citizen, request.GlobalShopId)));
        Answer(SceneCmd.GetShopGoodList, (citizen, request) => List(citizen, Enter(citizen, request.ShopEntity)));
        Answer(SceneCmd.PurchaseGoodGlobal, (citizen, request) => Buy(citizen, Enter(citizen, request.ShopId), request.PurchaseList));
        Answer(SceneCmd.PurchaseGood, (citizen, request) => Buy(citizen, Enter(citizen, request.ShopEntity), request.PurchaseList));
        Answer(SceneCmd.UnlockSalonItme, Unlock);
        Answer(SceneCmd.SellItemPatch, Sell);
    }

    /// <summary>Returns the shop, with its current goods. Throws if the player can't be served there.</summary>
    Store Enter(Citizen citizen, int shop)
    {
        if (!stores.TryGetValue(shop, out var store))
            throw NotOffered();
        if (citizen.Vitals.IsDead || citizen.Seat != null)
            throw new RefusedException("The player can't shop while seated or dead.");
        if (!IsAt(citizen, shop))
            throw new RefusedException("The shop is too far away.", Refusal.TooFar);
        if (store.SellsLooks && IsSalon(store))
            Server.Features.Get<Runs>().CheckIsFree(citizen);
        if (store.Fill(Universe.Stamp / 1000, Universe.Random))
            Keep(store);
        return store;
    }

    Store Enter(Citizen citizen, ulong thing) => citizen.Scene.Entities.Find<Thing>(thing) is { } found && ShopOf(found) is { } shop
        && Vector3.Distance(found.Place, citizen.Role.Place) <= Reach ? Enter(citizen, shop)
        : throw new RefusedException("The player isn't at this shop.", Refusal.TooFar);

    /// <summary>Tells whether the player is at the shop. Shops without a place in the city can be used everywhere.</summary>
    bool IsAt(Citizen citizen, int shop)
    {
        if (shop == LootRun.Supplies)
            return citizen.Scene is LootRun;
        var places = Server.Tables.ShopPlaces.Where(place => place.Shop == shop).ToArray();
        if (places.Length == 0 && !Server.Tables.ThingKinds.Any(kind => ShopOf(kind) == shop))
            return true;
        return citizen.Scene == Universe.City
            && places.Any(place => Vector3.Distance(new Vector3(place.X, place.Y, place.Z), citizen.Role.Place) <= Reach)
            || citizen.Scene.Entities.Near<Thing>(citizen.Role.Place, Reach).Any(thing => ShopOf(thing) == shop);
    }

    int? ShopOf(Thing thing) => thing.Vitals is { IsDead: true } ? null : ShopOf(thing.Kind);

    int? ShopOf(ThingKind kind) => int.TryParse(kind.Guid, out var row) ? Server.Tables.ShopComp.GetValueOrDefault(row)?.shopId : null;

    static GetShopGoodListRes List(Citizen citizen, Store store)
    {
        citizen.SeenShops[store.Id] = store.FilledAt;
        return store.Write();
    }

    void Buy(Citizen citizen, Store store, PBList<PurchaseGoodItem> order)
    {
        if (citizen.SeenShops.TryGetValue(store.Id, out var seen) && seen != store.FilledAt)
            throw new RefusedException("The shop's goods have changed.", Refusal.NewGoods);
        if (store.SellsLooks)
            BuyLook(citizen, store, order);
        else
            BuyThings(citizen, store, store.IsMachine && order.Count == 0 ? Draw(store) : order);
    }

    /// <summary>Chooses a random article of a vending machine, all of which cost the same.</summary>
    PBList<PurchaseGoodItem> Draw(Store store)
    {
        var there = Enumerable.Range(0, store.Goods.Count).Where(index => store.LeftOf(index) > 0).ToArray();
        return there.Length == 0 ? throw SoldOut()
            : [new PurchaseGoodItem { GoodIndex = there[Universe.Random.Next(there.Length)], PurchaseNum = 1 }];
    }

    /// <summary>Sells things. Everything is checked before anything changes, so the player gets either all of it or nothing.</summary>
    void BuyThings(Citizen citizen, Store store, PBList<PurchaseGoodItem> order)
    {
        if (order.Count is 0 or > MostGoods
            || order.Any(line => line.PurchaseNum is < 1 or > ShopRules.MostPieces || (uint)line.GoodIndex >= store.Goods.Count)
            || order.Select(static line => line.GoodIndex).Distinct().Count() < order.Count)
            throw NotOffered();
        if (order.Any(line => line.PurchaseNum > store.LeftOf(line.GoodIndex)))
            throw SoldOut();
        var things = new List<Heap>();
        var costs = new List<Cost>();
        foreach (var line in order)
        {
            var good = store.Goods[line.GoodIndex];
            if (!good.Row.useImmediately)
                things.Add(new Heap(good.Item, good.Given(line.PurchaseNum)));
            foreach (var cost in good.Costs)
                costs.Add(new Cost { costType = cost.costType, cfgId = cost.cfgId, count = cost.count * line.PurchaseNum,
                    coinCount = checked(cost.coinCount * line.PurchaseNum) });
        }
        Server.Features.Get<LootRuns>().CheckWeight(citizen, things);
        Ledger.Change(citizen, goods =>
        {
            goods.CheckRoom(things);
            goods.Pay(costs);
            foreach (var thing in things)
                goods.Add(thing.Item, thing.Count);
        }, keep: () =>
        {
            if (!store.IsLimited)
                return;
            foreach (var line in order)
                store.Take(line.GoodIndex, line.PurchaseNum);
            Keep(store);
        });
        // Some things aren't put into the bag but used at once, which restores the player's full health.
        if (order.Any(line => store.Goods[line.GoodIndex].Row.useImmediately))
            citizen.Vitals.Heal();
    }

    /// <summary>Sells clothing or a haircut, which the player then wears. A repeated request isn't charged again.</summary>
    void BuyLook(Citizen citizen, Store store, PBList<PurchaseGoodItem> order)
    {
        if (order.Count != 1 || order[0].PurchaseNum != 1)
            throw NotOffered();
        var good = Find(store, order[0].GoodIndex);
        if (!ClothesRules.Fits(good.Part!, citizen.Role.Gender))
            throw new RefusedException($"Clothes {good.Part!.id} don't fit the player.", Refusal.NotHisToWear);
        var isSalon = IsSalon(store);
        if (isSalon && good.Costs.Length > 1 && !citizen.Goods.Looks.Contains(good.Item))
            throw new RefusedException($"The player hasn't unlocked item {good.Item}.", Refusal.TooFewThings);
        var before = citizen.Goods.Clothes;
        var isOwned = before.Contains(good.Item) || citizen.Role.Parts.Contains(((int)good.Part!.partType, good.Part.id));
        Ledger.Change(citizen, goods =>
        {
            if (!isOwned)
                goods.Pay(isSalon ? good.Costs[..1] : good.Costs);
            if (!isSalon && !before.Contains(good.Item))
                goods.Now = goods.Now with { Clothes = before.Add(good.Item) };
        }, keep: () => Server.Features.Get<Clothes>().PutOn(citizen, good.Part!));
        if (!isSalon && citizen.Goods.Clothes == before)
            Ledger.TellWardrobe(citizen);
    }

    /// <summary>
    /// Unlocks a haircut against items; after that it is sold for money. The list of unlocked ones is always sent, since the command has no
    /// reply.
    /// </summary>
    void Unlock(Citizen citizen, UnlockSalonItmeReq request)
    {
        var before = citizen.Goods.Looks;
        try
        {
            var store = Enter(citizen, request.ShopId);
            var good = Find(store, request.GoodIndex);
            if (!IsSalon(store) || good.Costs.Length == 1 || before.Contains(good.Item))
                return;
            Ledger.Change(citizen, goods =>
            {
                goods.Pay(good.Costs[1..]);
                goods.Now = goods.Now with { Looks = before.Add(good.Item) };
            });
        }
        finally
        {
            if (citizen.Goods.Looks == before)
                Ledger.TellWardrobe(citizen);
        }
    }

    /// <summary>Buys things from the player, if one of the shops here takes them.</summary>
    void Sell(Citizen citizen, SellItemPatchReq request)
    {
        var buyers = stores.Values.Where(store => store.Row.canSell > 0 && IsAt(citizen, store.Id)).ToArray();
        if (buyers.Length == 0 || citizen.Vitals.IsDead || citizen.Seat != null)
            throw new RefusedException("The player isn't at a shop that buys goods.", Refusal.TooFar);
        var sold = request.SellItemList;
        if (sold.Count is 0 or > MostGoods || sold.Select(static one => one.CellIndex).Distinct().Count() < sold.Count)
            throw NotOffered();
        var price = 0L;
        foreach (var one in sold)
        {
            var held = citizen.Goods.Bag.HeapIn(one.CellIndex);
            if (held == null || one.ItemNum < 1 || one.ItemNum > held.Count)
                throw new RefusedException("The player doesn't have enough of this item.", Refusal.TooFewThings);
            if (!Array.Exists(buyers, store => Wants(store, held.Item)))
                throw new RefusedException($"No shop here buys item {held.Item}.", Refusal.NotBought);
            price = checked(price + Ledger.Worth(held) * one.ItemNum);
        }
        Ledger.Change(citizen, goods =>
        {
            foreach (var one in sold)
                goods.TakeFrom(one.CellIndex, one.ItemNum);
            goods.Earn(ConfigEnum.MoneyType.Cash, price);
        });
    }

    bool Wants(Store store, int item) =>
        Server.Tables.ItemBase.GetValueOrDefault(item)?.itemFlags is { } flags && Ledger.Worth(new Heap(item)) > 0
        && store.Row.sellRequiredFlags.Exists(flags.Contains) && !store.Row.sellExcludeFlags.Exists(flags.Contains);

    void Keep(Store store)
    {
        if (store.IsLimited)
            stock.Put((ulong)store.Id, store.Keep());
    }

    /// <summary>Haircuts and make-up are worn until the next change, but not owned. Clothes are owned.</summary>
    static bool IsSalon(Store store) => store.Row.shopType != ConfigEnum.ShopType.ClothingStore;

    static Good Find(Store store, int index) =>
        (uint)index < (uint)store.Goods.Count && store.Goods[index] is { Part: not null } good ? good : throw NotOffered();

    /// <summary>Returns null if a row of the article is missing. The builder has already reported that.</summary>
    Good? Complete(ShopGood row)
    {
        var costs = row.costId.Select(Server.Tables.Cost.GetValueOrDefault).OfType<Cost>().ToArray();
        return costs.Length > 0 && costs.Length == row.costId.Count && Server.Tables.Item.TryGetValue(row.itemId, out var item)
            ? new Good(row, item.id, Server.Tables.AvatarPart.GetValueOrDefault(item.avaterId), costs) : null;
    }

    Ledger Ledger => Server.Features.Get<Ledger>();

    static RefusedException NotOffered() => new("Nobody sells that.", Refusal.NotOffered);

    static RefusedException SoldOut() => new("There are no more.", Refusal.SoldOut);
}
