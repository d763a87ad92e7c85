namespace Veyra.World.Shops;

/// The counter of a shop for clothes.
public sealed class OutfitStoreTrigger : StorePlace
{
    /// Whose goods are sold: their `randomPoolId` in the table ShopGood.
    public int ShopId;
}
