namespace Veyra.World.Shops;

/// Beside a vehicle of a dealer, which can be bought as it stands there.
public sealed class VehicleProductPlace : StorePlace
{
    /// Rows of the tables VehicleShop and VehicleProduct.
    public int VehicleShopId, VehicleProductId;
}
