using Veyra.Protocol;
using ShopType = Veyra.Config.ConfigEnum.ShopType;

namespace Veyra.Server.World;

/// <summary>A shop with its current goods, which are the same for all players. Some shops renew them after a while.</summary>
sealed class Store(Config.Shop row, Dictionary<int, Good[]> pools)
{
    readonly List<Good> goods = [];

    /// <summary>Number of pieces left of each article.</summary>
    readonly List<int> left = [];

    internal int Id => row.id;

    internal Config.Shop Row => row;

    internal IReadOnlyList<Good> Goods => goods;

    /// <summary>Unix time in seconds at which the goods were last renewed.</summary>
    internal long FilledAt { get; private set; }

    /// <summary>True if the player wears the goods at once.</summary>
    internal bool SellsLooks => row.shopType is ShopType.ClothingStore or ShopType.SalonStore or ShopType.BarberShop;

    internal bool IsMachine => row.shopType == ShopType.VendingMachine;

    /// <summary>True if the number of pieces is limited until the goods are renewed.</summary>
    internal bool IsLimited => row.refreshRule > 0;

    bool Changes => row.refreshTime > 0;

    internal int LeftOf(int index) => IsLimited ? left[index] : ShopRules.Plenty;

    internal void Take(int index, int count) => left[index] -= count;

    /// <summary>Renews the goods if it is time. Returns true if it has done so.</summary>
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

    /// <summary>Restores the stored goods, except for articles that are no longer sold.</summary>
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

    /// <summary>Draws <paramref name="count"/> random articles and returns them in the order of the pool; 0 means all.</summary>
    static IEnumerable<Good> Draw(Good[] pool, int count, Random random)
    {
        if (count <= 0 || count >= pool.Length)
            return pool;
        return pool.OrderBy(good => -Math.Log(1 - random.NextDouble()) / Math.Max(good.Row.randomWeight, 1)).Take(count)
            .OrderBy(static good => good.Row.id);
    }
}
