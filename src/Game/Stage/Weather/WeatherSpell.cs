namespace Veyra.Stage.Weather;

/// For how many minutes of the server a weather lasts.
public sealed class WeatherSpell
{
    public int weatherType, minutes;

    /// What it is instead from November to March; 0 for the same.
    public int winterType;
}
