/*
 * Rebuilds the garage store from two server answers, the spaces of each home and the player's
 * vehicles, which are joined by unique ID.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Driving.Garages;

public sealed class StoreGarageOperation : StoreOperation<StoreGarageData>
{
    /// <summary>Loads the garages from the server. Returns false if that fails; the data isn't changed then.</summary>
    public async Task<bool> Fetch()
    {
        var spaces = await NetCmd.VehicleHouseInfoReq(new VehicleHouseInfoReq());
        var vehicles = await NetCmd.GetAllSelfVehicle(new GetAllSelfVehicleReq());
        if (!spaces.IsOk() || !vehicles.IsOk())
            return false;
        // No await follows, so other code on this thread can't see a half-filled store.
        data.Garages.Clear();
        foreach (var house in spaces.Data.Hourses)
        {
            if (!ConfigLoader.HouseMap.TryGetValue(house.HourseId, out var row))
                continue;
            var garage = data.Garages[house.HourseId] = new GarageData(house.HourseId, row.garageId);
            // An ID of 0 marks an empty space. Find returns null for an ID missing from the list,
            // so that space counts as empty too.
            foreach (var spot in house.Spots)
                garage.Spaces[spot.SpotId] = spot.VehicleUnique == 0 ? null
                    : vehicles.Data.VehicleList.Find(vehicle => vehicle.UniqueId == spot.VehicleUnique);
        }
        return true;
    }
}
