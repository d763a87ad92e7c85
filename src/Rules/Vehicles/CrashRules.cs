namespace Veyra.Rules.Vehicles;

/// <summary>What crashes do to vehicles, and to people on foot.</summary>
public static class CrashRules
{
    /// <summary>Metres a second: a slower crash does no harm, and a faster one gets no worse.</summary>
    public const float Harmless = 2.778f, Worst = 40;

    /// <summary>Health that a vehicle loses for each metre a second.</summary>
    public const int DamagePerSpeed = 5;

    /// <summary>Health that a burning vehicle loses each second.</summary>
    public const int FireDamage = 15;

    /// <summary>The damage with which a game reports that an aircraft has hit something at full speed.</summary>
    public const int Shattered = 100_000;

    /// <summary>The row of the table CrashEvent for people who are struck by a vehicle or jump out of one.</summary>
    public const int PeopleRow = 1;

    /// <summary>Returns the health that a vehicle loses at a speed in metres a second, wherever it is hit.</summary>
    public static float DamageAt(float speed) => speed <= Harmless ? 0 : Math.Min(speed, Worst) * DamagePerSpeed;

    /// <summary>Returns the share of that damage for the side that is hit.</summary>
    /// <param name="angle">Degrees between the nose and the place that is hit, from 0 to 180.</param>
    /// <param name="ends">Degrees to each side of the nose that count as the front. The rear is as wide.</param>
    public static float ShareAt(float angle, float ends, float front, float side, float rear) =>
        angle <= ends ? front : angle >= 180 - ends ? rear : side;

    /// <summary>Returns the health that somebody on foot loses at a speed in kilometres an hour: double.MaxValue if nobody survives it, and
    /// less than 0 if it is too slow to hurt.</summary>
    public static double HarmToPerson(CrashEvent row, float speed) =>
        speed >= row.deathSpeed ? double.MaxValue : (speed - row.minDamageSpeed) * row.damagePerKmh;
}
