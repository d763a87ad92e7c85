namespace Veyra.Play.Shops;

/// What the shop sells in which the player is.
public sealed class StoreShopData : StoreData
{
    public int CurStoreId { get; set; }

    /// The thing at which he buys; 0 for a shop that goes by its number alone.
    public ulong Entity { get; set; }

    public List<ShopGoodData> ShopGoodList { get; } = [];

    /// Of one tab, in the order in which designers want it.
    public IEnumerable<ShopGoodData> OfTab(int tab) =>
        ShopGoodList.Where(good => good.ShopGoodCfg.tab == tab).OrderBy(static good => good.ShopGoodCfg.sortIndex);

    public override void Clear() => ShopGoodList.Clear();
}
