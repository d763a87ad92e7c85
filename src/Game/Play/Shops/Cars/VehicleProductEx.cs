using Veyra.Config;
using IVector3 = Veyra.Protocol.IVector3;

namespace Veyra.Play.Shops;

/// <summary>Adds display properties to vehicles sold by dealers.</summary>
static class VehicleProductEx
{
    extension(VehicleProduct product)
    {
        internal VehicleBase Car => ConfigLoader.VehicleBaseMap[ConfigLoader.VehicleMap[product.vehicleBase].vehicleType];

        /// <summary>Price in hundredths of a yuan.</summary>
        internal long Price => ConfigLoader.CostMap[product.originalPrice[0]].coinCount;

        /// <summary>Returns the colours of the paint with this index.</summary>
        internal IEnumerable<IVector3> ColorsOf(int color) => ConfigLoader.VehicleColorMap[product.colorList[color]].color.Split(',')
            .Select(static text => Convert.ToInt32(text[1..], 16))
            .Select(static rgb => new IVector3 { X = rgb >> 16, Y = rgb >> 8 & 255, Z = rgb & 255 });
    }
}
