namespace Veyra.World.Shops;

/// The counter of a shop for clothes.
public sealed class OutfitStoreTrigger : StorePlace
{
    /// Its row in the table Shop.
    public int ShopId;

    public override void Use() => EventManager.SendEvent(StoreEvents.OpenOutfitStore, this);
}
