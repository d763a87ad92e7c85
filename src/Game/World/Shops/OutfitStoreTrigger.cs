namespace Veyra.World.Shops;

/// The counter of a shop for clothes.
public sealed class OutfitStoreTrigger : StorePlace
{
    /// Sells nothing: there one wears what one has.
    public const int CoatRoom = 0;

    /// Whose goods are sold: their `randomPoolId` in the table ShopGood.
    public int ShopId;
}
