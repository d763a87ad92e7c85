namespace Veyra.World.Shops;

/// <summary>Events about the places where a player is served.</summary>
public static class StoreEvents
{
    public static readonly Event<StorePlace> ReachStorePlace = new("ReachStorePlace");
    public static readonly Event<StorePlace> LeaveStorePlace = new("LeaveStorePlace");

    /// <summary>Sent when the player wants to buy something at a vending machine or a similar thing.</summary>
    public static readonly Event<NetObject> UseShopThing = new("UseShopThing");
}
