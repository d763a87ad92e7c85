using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Driving.Garages;

/// What one reads of a vehicle that somebody owns.
static class OwnVehicleEx
{
    extension(PersonalVehicleInfo vehicle)
    {
        internal VehicleBase? Row => ConfigLoader.VehicleBaseMap.GetValueOrDefault(vehicle.BaseInfo?.VehicleBaseId ?? 0);

        /// Its maker and its model.
        internal string Name => vehicle.Row is not { } row ? ""
            : $"{Phrase.Of(ConfigLoader.VehicleBrandMap.GetValueOrDefault(row.brandType)?.name ?? "")} {Phrase.Of(row.modelName)}";

        /// It has lost some of its health, or all of it.
        internal bool IsDamaged => vehicle.IsDead || vehicle.Attributes.Count > 0;

        /// What mending it costs, in whole units.
        internal int Fee => ConfigLoader.VehicleMap.Values.FirstOrDefault(row => row.vehicleType == vehicle.BaseInfo?.VehicleBaseId)?.insuranceFee.Keys
            .FirstOrDefault() ?? 0;

        /// Whether he sits in it now.
        internal bool IsInUse => DrivenVehicle.Find()?.Data?.VehicleOwner?.VehicleUniqueId == vehicle.UniqueId;
    }
}
