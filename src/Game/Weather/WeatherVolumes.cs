/*
 * Lists the weathers for WeatherProxy, which keeps the first of each weatherType and skips
 * repeats.
 */
using Engine.Assets;

namespace Veyra.WeatherModule.Sky;

public sealed class WeatherVolumes : DataAsset
{
    public List<WeatherSingleVolume> volumes = [];
}
