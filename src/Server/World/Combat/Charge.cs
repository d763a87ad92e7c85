namespace Veyra.Server.World;

/// <summary>A thrown explosive that explodes once. Only the thrower's client knows where.</summary>
sealed class Charge(double thrownAt, Vector3 from)
{
    /// <summary>Minimum seconds between the throw and the explosion.</summary>
    const double Earliest = 1.5;

    /// <summary>Maximum seconds between the throw and the explosion.</summary>
    const double Latest = 10;

    /// <summary>Maximum distance in metres of the throw.</summary>
    const float Farthest = 60;

    readonly HashSet<ulong> struck = [];
    Vector3? center;

    internal bool IsOver(double now) => now - thrownAt > Latest;

    internal bool HasBurstAt(Vector3 place) => center is { } known && Vector3.Distance(known, place) < 0.1f;

    internal bool MayBurst(double now, Vector3 place) =>
        center == null && now - thrownAt > Earliest && !IsOver(now) && Vector3.Distance(from, place) < Farthest;

    /// <summary>Notes that the explosion hits a target. Returns false if it has already done so.</summary>
    internal bool Hits(Vector3 place, ulong target)
    {
        center = place;
        return struck.Add(target);
    }
}
