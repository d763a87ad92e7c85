namespace Veyra.Rules.Vehicles;

/// <summary>What vehicles that players own cost them, and bring them. A type is a row of the table VehicleBase.</summary>
public static class VehiclePrices
{
    /// <summary>Returns what it costs to mend a vehicle, in whole coins.</summary>
    public static int RepairFee(int type, Dictionary<int, Vehicle> vehicles) =>
        vehicles.Values.FirstOrDefault(row => row.vehicleType == type)?.insuranceFee.Keys.FirstOrDefault() ?? 0;

    /// <summary>Returns what a dealer pays for a vehicle, in hundredths: half of the price of a new one, and 0 if no dealer sells
    /// its type.</summary>
    public static long Resale(int type, Dictionary<int, VehicleProduct> products, Dictionary<int, Vehicle> vehicles,
        Dictionary<int, Cost> costs) =>
        products.Values.FirstOrDefault(product => vehicles.GetValueOrDefault(product.vehicleBase)?.vehicleType == type) is { } product
            ? costs[product.originalPrice[0]].coinCount / 2 : 0;
}
