using System.Diagnostics.CodeAnalysis;

namespace Veyra.Play.Driving.Garages;

public sealed class StoreGarageData : StoreData
{
    /// <summary>The player's garages by the ID of their home.</summary>
    public SortedDictionary<int, GarageData> Garages { get; } = [];

    public bool TryGetGarage(int propertyCfgId, [NotNullWhen(true)] out GarageData? garage) =>
        Garages.TryGetValue(propertyCfgId, out garage);

    /// <summary>Returns whether the player owns a vehicle of this model.</summary>
    public bool IsOwnedVehicle(int vehicleCfgId) =>
        Garages.Values.Any(garage => garage.Spaces.Values.Any(vehicle => vehicle?.BaseInfo?.VehicleBaseId == vehicleCfgId));

    public override void Clear() => Garages.Clear();
}
