using System.Diagnostics.CodeAnalysis;

namespace Veyra.Play.Driving.Garages;

public sealed class StoreGarageData : StoreData
{
    /// By the row of House.
    public SortedDictionary<int, GarageData> Garages { get; } = [];

    public bool TryGetGarage(int propertyCfgId, [NotNullWhen(true)] out GarageData? garage) => Garages.TryGetValue(propertyCfgId, out garage);

    /// One of this row of VehicleBase.
    public bool IsOwnedVehicle(int vehicleCfgId) =>
        Garages.Values.Any(garage => garage.Spaces.Values.Any(vehicle => vehicle?.BaseInfo?.VehicleBaseId == vehicleCfgId));

    public override void Clear() => Garages.Clear();
}
