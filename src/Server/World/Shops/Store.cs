using Veyra.Protocol;
using ShopType = Veyra.Config.ConfigEnum.ShopType;

namespace Veyra.Server.World;

/// One shop, with what it has now for everybody. Some have new goods after a while.
sealed class Store(Config.Shop row, Dictionary<int, Good[]> pools)
{
    readonly List<Good> goods = [];
    readonly List<int> left = [];

    internal int Id => row.id;

    internal Config.Shop Row => row;

    internal IReadOnlyList<Good> Goods => goods;

    /// In seconds of the calendar.
    internal long FilledAt { get; private set; }

    /// What it sells is put on at once.
    internal bool SellsLooks => row.shopType is ShopType.ClothingStore or ShopType.SalonStore or ShopType.BarberShop;

    internal bool IsMachine => row.shopType == ShopType.VendingMachine;

    /// Of each good there are only so many until new ones come.
    internal bool IsLimited => row.refreshRule > 0;

    bool Changes => row.refreshTime > 0;

    internal int LeftOf(int index) => IsLimited ? left[index] : ShopRules.Plenty;

    internal void Take(int index, int count) => left[index] -= count;

    /// True when its goods are new.
    internal bool Fill(long now, Random random)
    {
        if (FilledAt > 0 && (!Changes || now < FilledAt + row.refreshTime))
            return false;
        FilledAt = now;
        goods.Clear();
        foreach (var pool in row.randomPoolList)
            goods.AddRange(Draw(pools.GetValueOrDefault(pool.x) ?? [], pool.y, random));
        left.Clear();
        left.AddRange(Enumerable.Repeat(row.refreshRule, goods.Count));
        return true;
    }

    internal GetShopGoodListRes Write()
    {
        var list = new GetShopGoodListRes { LastRefreshTime = FilledAt };
        for (var i = 0; i < goods.Count; i++)
            list.ItemList.Add(new ShopGoodInfo
            {
                GoodId = goods[i].Row.id, GoodIndex = i, AllNum = LeftOf(i),
                ItemInfo = new ItemProto { Item = new NormalItemProto { PropId = goods[i].Item, Quantity = goods[i].Amount } },
            });
        return list;
    }

    /// As it was when the server ended. What isn't sold any more is left out.
    internal void Read(Stock kept)
    {
        FilledAt = kept.FilledAt;
        foreach (var good in kept.Goods)
            if (pools.Values.SelectMany(static pool => pool).FirstOrDefault(known => known.Row.id == good.Good) is { } known)
            {
                goods.Add(known);
                left.Add(good.Left);
            }
    }

    internal Stock Keep() => new(FilledAt, [.. goods.Select((good, index) => new StockedGood(good.Row.id, left[index]))]);

    /// So many of them, in the pool's order; 0 for all.
    static IEnumerable<Good> Draw(Good[] pool, int count, Random random)
    {
        if (count <= 0 || count >= pool.Length)
            return pool;
        return pool.OrderBy(good => -Math.Log(1 - random.NextDouble()) / Math.Max(good.Row.randomWeight, 1)).Take(count)
            .OrderBy(static good => good.Row.id);
    }
}
