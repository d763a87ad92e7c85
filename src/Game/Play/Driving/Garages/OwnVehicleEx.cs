using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Driving.Garages;

/// What one reads of a vehicle that somebody owns, or could.
static class OwnVehicleEx
{
    extension(PersonalVehicleInfo vehicle)
    {
        internal VehicleBase? Row => ConfigLoader.VehicleBaseMap.GetValueOrDefault(vehicle.BaseInfo?.VehicleBaseId ?? 0);

        internal string Name => vehicle.Row?.Name ?? "";

        /// It has lost some of its health, or all of it.
        internal bool IsDamaged => vehicle.IsDead || vehicle.Attributes.Count > 0;

        /// What mending it costs, in whole units.
        internal int Fee => VehiclePrices.RepairFee(vehicle.BaseInfo?.VehicleBaseId ?? 0, ConfigLoader.VehicleMap);

        /// <summary>What its owner gets for it, in whole units.</summary>
        internal long Worth => VehiclePrices.Resale(vehicle.BaseInfo?.VehicleBaseId ?? 0, ConfigLoader.VehicleProductMap,
            ConfigLoader.VehicleMap, ConfigLoader.CostMap) / 100;

        /// Whether he sits in it now.
        internal bool IsInUse => DrivenVehicle.Find()?.Data?.VehicleOwner?.VehicleUniqueId == vehicle.UniqueId;
    }

    extension(VehicleBase car)
    {
        /// Its maker and its model.
        internal string Name => $"{Phrase.Of(ConfigLoader.VehicleBrandMap.GetValueOrDefault(car.brandType)?.name.TrimStart('#') ?? "")} {Phrase.Of(car.modelName.TrimStart('#'))}";

        /// How good it is in each way, from 0 to 1.
        internal IEnumerable<(string Name, float Value)> Figures =>
            new[] { "#加速能力", "#极速", "#刹车", "#抓地力" }.Zip(car.attrbuites, static (name, value) => (name, value / 100f));
    }
}
