using Engine.Assets;

namespace Veyra.Stage.Weather;

public sealed class WeatherVolumes : DataAsset
{
    public List<WeatherSingleVolume> volumes = [];

    /// By the hour, how much glass, paint and wet streets mirror the city, and not the sky alone.
    public Curve ReflectionProbeBlend = new([new(0, 1)]);

    /// When signs and shops are lit.
    public List<NightData> arrayNightData = [];

    /// What follows what, over and over again. All players read it off the server's clock, so they see the same.
    public List<WeatherSpell> spells = [];

    /// The weather at a time of the server. 0 when nothing is planned.
    internal int TypeAt(long seconds, bool isWinter)
    {
        var whole = 0;
        foreach (var spell in spells)
            whole += spell.minutes * 60;
        if (whole == 0)
            return 0;
        var left = seconds % whole;
        foreach (var spell in spells)
            if ((left -= spell.minutes * 60) < 0)
                return isWinter && spell.winterType > 0 ? spell.winterType : spell.weatherType;
        return 0;
    }
}
