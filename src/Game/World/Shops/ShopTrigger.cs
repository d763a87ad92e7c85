namespace Veyra.World.Shops;

/// <summary>The counter of a shop that sells supplies or buys finds.</summary>
public sealed class ShopTrigger : StorePlace
{
    /// <summary>Row of the table Shop.</summary>
    public int ShopId;

    /// <summary>Prompt for buying; empty if this shop doesn't sell.</summary>
    public string InteractTip = "";

    /// <summary>Prompt for selling; empty if this shop doesn't buy.</summary>
    public string InteractTip2 = "";
}
