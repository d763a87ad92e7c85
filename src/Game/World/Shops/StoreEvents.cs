namespace Veyra.World.Shops;

/// Where the player can be served, and that he wants to be.
public static class StoreEvents
{
    public static readonly Event<StorePlace> ReachStorePlace = new("ReachStorePlace");
    public static readonly Event<StorePlace> LeaveStorePlace = new("LeaveStorePlace");
    public static readonly Event<OutfitStoreTrigger> OpenOutfitStore = new("OpenOutfitStore");
    public static readonly Event<HairStoreChair> OpenSalonStore = new("OpenSalonStore");
}
