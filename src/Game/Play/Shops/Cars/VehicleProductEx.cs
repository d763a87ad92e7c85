using Veyra.Config;
using IVector3 = Veyra.Protocol.IVector3;

namespace Veyra.Play.Shops;

/// What one reads of a vehicle that a dealer sells.
static class VehicleProductEx
{
    extension(VehicleProduct product)
    {
        internal VehicleBase Car => ConfigLoader.VehicleBaseMap[ConfigLoader.VehicleMap[product.vehicleBase].vehicleType];

        /// In hundredths.
        internal long Price => ConfigLoader.CostMap[product.originalPrice[0]].coinCount;

        /// Of the colour that has this place among its colours.
        internal IEnumerable<IVector3> ColorsOf(int color) => ConfigLoader.VehicleColorMap[product.colorList[color]].color.Split(',')
            .Select(static text => Convert.ToInt32(text[1..], 16)).Select(static rgb => new IVector3 { X = rgb >> 16, Y = rgb >> 8 & 255, Z = rgb & 255 });
    }
}
