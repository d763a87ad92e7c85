namespace Veyra.World.Shops;

/// Where the player can be served.
public static class StoreEvents
{
    public static readonly Event<StorePlace> ReachStorePlace = new("ReachStorePlace");
    public static readonly Event<StorePlace> LeaveStorePlace = new("LeaveStorePlace");

    /// He wants to buy something at it.
    public static readonly Event<NetObject> UseShopThing = new("UseShopThing");
}
