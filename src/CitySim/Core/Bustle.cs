namespace CitySim.Core;

/// <summary>How busy the streets are. The game sets it by hour and weather.</summary>
public static class Bustle
{
    /// <summary>Share of the daytime number of pedestrians that are in the streets now, from 0 to 1.</summary>
    public static float People { get; set; } = 1;

    /// <summary>Share of the daytime number of cars that are in the streets now, from 0 to 1.</summary>
    public static float Cars { get; set; } = 1;

    /// <summary>
    /// Returns whether a place or car with this number is used while only a share of all places or cars is. The result is the same for all
    /// players.
    /// </summary>
    internal static bool Includes(int number, float share) => number * 37 % 100 < share * 100;
}
