namespace Veyra.Rules.Vehicles;

/// <summary>Rules for the damage that crashes do to vehicles and pedestrians.</summary>
public static class CrashRules
{
    /// <summary>Speed in metres per second up to which a crash does no damage.</summary>
    public const float Harmless = 2.778f;

    /// <summary>Speed in metres per second from which the damage no longer increases.</summary>
    public const float Worst = 40;

    /// <summary>Health that a vehicle loses per metre per second.</summary>
    public const int DamagePerSpeed = 5;

    /// <summary>Minimum number of seconds between two crashes of a vehicle that do damage.</summary>
    public const float Pause = 0.5f;

    /// <summary>Minimum number of seconds between two crashes of the same two vehicles that do damage.</summary>
    public const float PauseOfPair = 3;

    /// <summary>Health that a burning vehicle loses per second.</summary>
    public const int FireDamage = 15;

    /// <summary>Damage that a client reports when an aircraft has crashed at full speed.</summary>
    public const int Shattered = 100_000;

    /// <summary>Row of the table CrashEvent for people who are hit by a vehicle or jump out of one.</summary>
    public const int PeopleRow = 1;

    /// <summary>
    /// Returns the health that a vehicle loses in a crash at this speed in metres per second, before <see cref="ShareAt"/> is applied.
    /// </summary>
    public static float DamageAt(float speed) => speed <= Harmless ? 0 : Math.Min(speed, Worst) * DamagePerSpeed;

    /// <summary>Returns the factor for the damage of a crash, which depends on the side that is hit.</summary>
    /// <param name="angle">Degrees between the nose and the place that is hit, from 0 to 180.</param>
    /// <param name="ends">Degrees to each side of the nose that count as the front. The rear is as wide.</param>
    public static float ShareAt(float angle, float ends, float front, float side, float rear) =>
        angle <= ends ? front : angle >= 180 - ends ? rear : side;

    /// <summary>
    /// Returns the health that somebody loses by jumping out of a vehicle at this speed in kilometres per hour. The result is
    /// <c>double.MaxValue</c> if the jump is always deadly, and negative if it is harmless.
    /// </summary>
    public static double HarmOfJump(CrashEvent row, float speed) =>
        speed >= row.deathSpeed ? double.MaxValue : (speed - row.minDamageSpeed) * row.damagePerKmh;

    /// <summary>
    /// Returns the health that a pedestrian loses when a vehicle hits them at this speed in kilometres per hour. The result is
    /// <c>double.MaxValue</c> if the hit is always deadly.
    /// </summary>
    public static double HarmOfHit(CrashEvent row, float speed) =>
        speed < row.minDamageSpeed ? 0 : row.minDamageSpeed + HarmOfJump(row, speed);
}
