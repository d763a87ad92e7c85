using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Driving.Garages;

/// <summary>Adds display properties to vehicles owned by players and to vehicle models.</summary>
static class OwnVehicleEx
{
    extension(PersonalVehicleInfo vehicle)
    {
        internal VehicleBase? Row => ConfigLoader.VehicleBaseMap.GetValueOrDefault(vehicle.BaseInfo?.VehicleBaseId ?? 0);

        internal string Name => vehicle.Row?.Name ?? "";

        /// <summary>Colours of the vehicle: those of its last paint job, or those in which it was bought.</summary>
        internal Color[] Colors => vehicle.BaseInfo is not { } looks ? []
            : looks.AppendixList.Select(ConfigLoader.VehicleAppendixMap.GetValueOrDefault)
                .LastOrDefault(static part => part?.appendixType == ConfigEnum.VehicleAppendixType.Coating) is { } coat
            ? VehiclePaint.Parse(coat.appendixAssetsKey)
            : [.. looks.ColorList.Select(static color => new Color(color.X / 255f, color.Y / 255f, color.Z / 255f))];

        /// <summary>Whether the vehicle is damaged or destroyed.</summary>
        internal bool IsDamaged => vehicle.IsDead || vehicle.Attributes.Count > 0;

        /// <summary>Price of a repair in yuan.</summary>
        internal int Fee => VehiclePrices.RepairFee(vehicle.BaseInfo?.VehicleBaseId ?? 0, ConfigLoader.VehicleMap);

        /// <summary>Price in yuan that the owner gets for selling the vehicle.</summary>
        internal long Worth => VehiclePrices.Resale(vehicle.BaseInfo?.VehicleBaseId ?? 0, ConfigLoader.VehicleProductMap,
            ConfigLoader.VehicleMap, ConfigLoader.CostMap) / 100;

        /// <summary>Whether the player is sitting in this vehicle.</summary>
        internal bool IsInUse => DrivenVehicle.Find()?.Data?.VehicleOwner?.VehicleUniqueId == vehicle.UniqueId;
    }

    extension(VehicleBase car)
    {
        /// <summary>Name of the maker and the model.</summary>
        internal string Name => $"{Phrase.Of(car.Brand.TrimStart('#'))} {Phrase.Of(car.modelName.TrimStart('#'))}";

        string Brand => ConfigLoader.VehicleBrandMap.GetValueOrDefault(car.brandType)?.name ?? "";

        /// <summary>Properties of the model with values from 0 to 1.</summary>
        internal IEnumerable<(string Name, float Value)> Figures =>
            new[] { "#加速能力", "#极速", "#刹车", "#抓地力" }.Zip(car.attrbuites, static (name, value) => (name, value / 100f));
    }
}
