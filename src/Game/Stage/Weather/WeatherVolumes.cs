using Engine.Assets;

namespace Veyra.Stage.Weather;

public sealed class WeatherVolumes : DataAsset
{
    public List<WeatherSingleVolume> volumes = [];

    /// <summary>Strength, by hour, with which glass, paint and wet streets reflect the city in addition to the sky.</summary>
    public Curve ReflectionProbeBlend = new([new(0, 1)]);

    /// <summary>Hours at which signs and shops are lit.</summary>
    public List<NightData> arrayNightData = [];

    /// <summary>The sequence of the weather, which repeats. It follows the server's clock, so that all players see the same.</summary>
    public List<WeatherSpell> spells = [];

    /// <summary>Returns the planned weather at a time of the server, or 0 if nothing is planned.</summary>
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
