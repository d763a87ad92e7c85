namespace Veyra.World.Shops;

/// The counter of a shop that sells supplies, or buys what one has found. Who doesn't do the one has no words for it.
public sealed class ShopTrigger : StorePlace
{
    /// A row of the table Shop.
    public int ShopId;

    /// What the player is asked: to buy, and to sell.
    public string InteractTip = "", InteractTip2 = "";
}
