namespace Veyra.Play.Shops;

/// <summary>The goods of the current shop.</summary>
public sealed class StoreShopData : StoreData
{
    public int CurStoreId { get; set; }

    /// <summary>ID of the object where the player shops, or 0 if there is none.</summary>
    public ulong Entity { get; set; }

    public List<ShopGoodData> ShopGoodList { get; } = [];

    /// <summary>Returns the goods of one tab in their configured order.</summary>
    public IEnumerable<ShopGoodData> OfTab(int tab) =>
        ShopGoodList.Where(good => good.ShopGoodCfg.tab == tab).OrderBy(static good => good.ShopGoodCfg.sortIndex);

    public override void Clear() => ShopGoodList.Clear();
}
