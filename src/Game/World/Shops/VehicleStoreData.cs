namespace Veyra.World.Shops;

/// Where a dealer serves the player. He sees the vehicles one after the other on a stand.
public sealed class VehicleStoreData : StorePlace
{
    /// A row of the table VehicleShop.
    public int VehicleShopId;

    public Transform? Stand;

    /// What stands there while nobody chooses.
    public Transform? Parked;
}
