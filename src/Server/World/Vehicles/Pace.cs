namespace Veyra.Server.World;

/// How fast a vehicle was shortly before now, in metres a second: as it was seen to go from place to place, and never faster than its
/// driver says. What tells of a crash comes later than the pose after it.
sealed class Pace
{
    /// Seconds. Poses come in bunches, so shorter ways tell nothing.
    const double Step = 0.1, Memory = 0.5;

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

    /// What stands for longer tells of nothing any more.
    internal float Lately(double now) => now - told.At > 2 * Memory ? 0 : MathF.Min(told.Speed, seen.Speed);

    static void Note(ref (float Speed, double At) fastest, float speed, double now)
    {
        if (speed > fastest.Speed || now - fastest.At > Memory)
            fastest = (speed, now);
    }
}
