namespace Veyra.World.Shops;

/// <summary>The place where a car dealer serves the player. The vehicles are shown one at a time on a stand.</summary>
public sealed class VehicleStoreData : StorePlace
{
    /// <summary>Row of the table VehicleShop.</summary>
    public int VehicleShopId;

    public Transform? Stand;

    /// <summary>Vehicle that is shown on the stand while no player chooses one.</summary>
    public Transform? Parked;
}
