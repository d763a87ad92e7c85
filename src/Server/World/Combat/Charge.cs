namespace Veyra.Server.World;

/// Something that was thrown and bursts once. Only the thrower's game sees where.
sealed class Charge(double thrownAt, Vector3 from)
{
    /// Seconds after the throw between which it can burst, and metres that it can fly.
    const double Earliest = 1.5, Latest = 10;
    const float Farthest = 60;

    readonly HashSet<ulong> struck = [];
    Vector3? center;

    internal bool IsOver(double now) => now - thrownAt > Latest;

    internal bool HasBurstAt(Vector3 place) => center is { } known && Vector3.Distance(known, place) < 0.1f;

    internal bool MayBurst(double now, Vector3 place) =>
        center == null && now - thrownAt > Earliest && !IsOver(now) && Vector3.Distance(from, place) < Farthest;

    /// False when it has hit him before.
    internal bool Hits(Vector3 place, ulong target)
    {
        center = place;
        return struck.Add(target);
    }
}
