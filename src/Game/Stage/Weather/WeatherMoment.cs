namespace Veyra.Stage.Weather;

/// <summary>The state of the weather at one moment, also during a change.</summary>
public readonly record struct WeatherMoment
{
    /// <summary>Factor for the light of the sun and the moon.</summary>
    public float DirectLight { get; init; }

    public float AmbientLight { get; init; }

    public float Haze { get; init; }

    /// <summary>Share of the sky that is covered by clouds, from 0 to 1.</summary>
    public float Cloudiness { get; init; }

    /// <summary>Intensity of the rain: 0 for none, 1 for a downpour.</summary>
    public float Rain { get; init; }

    public float Hail { get; init; }

    public float Snow { get; init; }

    /// <summary>Strength of the sound of wind, from 0 to 1.</summary>
    public float Wind { get; init; }

    public float Thunder { get; init; }

    /// <summary>Darkness caused by clouds, from 0 to 1.</summary>
    public float Gloom => Math.Clamp((.4f - DirectLight) / .28f, 0, 1);

    public static WeatherMoment Mix(in WeatherMoment a, in WeatherMoment b, float share) => new()
    {
        DirectLight = float.Lerp(a.DirectLight, b.DirectLight, share),
        AmbientLight = float.Lerp(a.AmbientLight, b.AmbientLight, share),
        Haze = float.Lerp(a.Haze, b.Haze, share),
        Cloudiness = float.Lerp(a.Cloudiness, b.Cloudiness, share),
        Rain = float.Lerp(a.Rain, b.Rain, share),
        Hail = float.Lerp(a.Hail, b.Hail, share),
        Snow = float.Lerp(a.Snow, b.Snow, share),
        Wind = float.Lerp(a.Wind, b.Wind, share),
        Thunder = float.Lerp(a.Thunder, b.Thunder, share),
    };
}
