namespace Veyra.World.Shops;

/// <summary>The counter of a clothes shop.</summary>
public sealed class OutfitStoreTrigger : StorePlace
{
    /// <summary>Value of <see cref="ShopId"/> for a wardrobe, which sells nothing: players change into clothes that they own.</summary>
    public const int CoatRoom = 0;

    /// <summary>The <c>randomPoolId</c> in the table ShopGood whose goods are sold here.</summary>
    public int ShopId;
}
