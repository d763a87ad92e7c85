namespace Veyra.Stage.Weather;

/// <summary>An entry of the weather plan: a type of weather and its duration in minutes of the server's time.</summary>
public sealed class WeatherSpell
{
    public int weatherType, minutes;

    /// <summary>Type of weather used from November to March instead, or 0 for the same type.</summary>
    public int winterType;
}
