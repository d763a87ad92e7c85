namespace CitySim.Core;

/// How much is going on in the streets. The game sets it by hour and weather.
public static class Bustle
{
    /// Of the people and of the cars that are there by day, the share that is there now.
    public static float People { get; set; } = 1;

    public static float Cars { get; set; } = 1;

    /// Whether the thing of this number belongs to such a share of all. The answer is the same for all players.
    internal static bool Includes(int number, float share) => number * 37 % 100 < share * 100;
}
