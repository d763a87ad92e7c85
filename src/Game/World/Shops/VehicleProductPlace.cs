namespace Veyra.World.Shops;

/// <summary>The area beside a vehicle that is for sale where it stands.</summary>
public sealed class VehicleProductPlace : StorePlace
{
    /// <summary>Row of the table VehicleShop.</summary>
    public int VehicleShopId;

    /// <summary>Row of the table VehicleProduct.</summary>
    public int VehicleProductId;
}
