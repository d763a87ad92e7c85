namespace Veyra.Server.World;

/// <summary>
/// Measures how fast a vehicle was shortly before now, in metres a second, since reports of a crash arrive after the vehicle has stopped.
/// The result is the lower of two speeds: the one between its positions, and the one that its driver's client reports.
/// </summary>
sealed class Pace
{
    /// <summary>
    /// Minimum seconds between two measured positions. Positions arrive in bunches, so a shorter interval would give a wrong speed.
    /// </summary>
    const double Step = 0.1;

    /// <summary>Seconds after which a lower speed replaces the highest one.</summary>
    const double Memory = 0.5;

    Vector3 from;
    double since = double.NegativeInfinity;
    (float Speed, double At) told, seen;

    internal void Note(Vector3 place, float speed, double now)
    {
        Note(ref told, speed, now);
        if (now - since < Step)
            return;
        Note(ref seen, Vector3.Distance(place, from) / (float)(now - since), now);
        (from, since) = (place, now);
    }

    /// <summary>Returns the speed, or 0 if no position has arrived for a while.</summary>
    internal float Lately(double now) => now - told.At > 2 * Memory ? 0 : MathF.Min(told.Speed, seen.Speed);

    static void Note(ref (float Speed, double At) fastest, float speed, double now)
    {
        if (speed > fastest.Speed || now - fastest.At > Memory)
            fastest = (speed, now);
    }
}
