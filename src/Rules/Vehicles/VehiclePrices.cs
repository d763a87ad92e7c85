namespace Veyra.Rules.Vehicles;

/// <summary>Costs and resale prices of players' vehicles. A type is a row of the table VehicleBase.</summary>
public static class VehiclePrices
{
    /// <summary>Returns the price of a repair in whole yuan.</summary>
    public static int RepairFee(int type, Dictionary<int, Vehicle> vehicles) =>
        vehicles.Values.FirstOrDefault(row => row.vehicleType == type)?.insuranceFee.Keys.FirstOrDefault() ?? 0;

    /// <summary>
    /// Returns the price in hundredths of a yuan that a dealer pays for a vehicle: half of the new price, or 0 if no dealer sells this
    /// type.
    /// </summary>
    public static long Resale(int type, Dictionary<int, VehicleProduct> products, Dictionary<int, Vehicle> vehicles,
        Dictionary<int, Cost> costs) =>
        products.Values.FirstOrDefault(product => vehicles.GetValueOrDefault(product.vehicleBase)?.vehicleType == type) is { } product
            ? costs[product.originalPrice[0]].coinCount / 2 : 0;
}
