namespace Veyra.Play.Shops;

/// What the shop sells in which the player is.
[StandIn("the shops for supplies, with what their screens tell each other")]
public sealed class StoreShopData : StoreData
{
    public int CurStoreId { get; set; }

    public List<ShopGoodData> ShopGoodList { get; } = [];

    public override void Clear() => ShopGoodList.Clear();
}
