namespace Veyra.Stage.Weather;

/// What the weather is like at one moment, also on the way from one to the next.
public readonly record struct WeatherMoment
{
    /// Factors on the light of sun and moon, on that of the sky, and on the haze of a clear day.
    public float DirectLight { get; init; }

    public float AmbientLight { get; init; }

    public float Haze { get; init; }

    /// How much of the sky clouds cover.
    public float Cloudiness { get; init; }

    /// From 0, when there is none, to 1 in a downpour.
    public float Rain { get; init; }

    public float Hail { get; init; }

    public float Snow { get; init; }

    /// From 0 to 1, as one hears them.
    public float Wind { get; init; }

    public float Thunder { get; init; }

    /// From 0 to 1 where clouds leave little of the light.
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
