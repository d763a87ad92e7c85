using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Engine.Physics;

/// <summary>
/// Queries for colliders. Directions may have any length, and distances are in metres. If a buffer is too small, it gets the nearest hits.
/// Between physics steps, rays and sweeps may be called from any thread.
/// </summary>
public static partial class PhysicsWorld
{
    static readonly Surroundings surroundings = new();
    static readonly DynamicTree.RayCastFilterPre isWantedByRay = IsWanted;
    static readonly DynamicTree.SweepCastFilterPre isWantedBySweep = IsWanted;

    /// <summary>Ignores colliders in which the ray starts.</summary>
    static readonly DynamicTree.RayCastFilterPost startsOutside = static result => result.Lambda > 0 || result.Normal != default;

    /// <summary>Collects all hits. It rejects each of them, so that the search continues.</summary>
    static readonly DynamicTree.RayCastFilterPost collectRayHit = static result =>
    {
        if (startsOutside(result))
            hits!.Add(new Hit(default, result.Normal.ToNumerics(), result.Lambda, OwnerOf(result.Entity!)));
        return false;
    };

    static readonly DynamicTree.SweepCastFilterPost collectSweepHit = static result =>
    {
        hits!.Add(new Hit(result.PointB.ToNumerics(), -result.Normal.ToNumerics(), result.Lambda, OwnerOf(result.Entity!)));
        return false;
    };

    [ThreadStatic] static List<Hit>? hits;
    [ThreadStatic] static int wantedLayers;
    [ThreadStatic] static TriggerRule wantedTriggers;
    [ThreadStatic] static RigidBody? unwanted;
    [ThreadStatic] static Predicate<Collider>? alsoWanted;

    /// <summary>Finds the first collider on a ray. The colliders of the body <paramref name="except"/> are ignored.</summary>
    public static bool Ray(Vector3 origin, Vector3 direction, out Hit hit, float distance = Edge, int layers = Layers.All,
        TriggerRule triggers = TriggerRule.Include, RigidBody? except = null)
    {
        hit = default;
        if (!Begin(origin, ref direction, layers, triggers, except)
            || !World.DynamicTree.RayCast(origin.ToJitter(), direction.ToJitter(), distance, isWantedByRay, startsOutside, out var proxy,
                out var normal, out var way))
            return false;
        hit = new Hit(origin + direction * way, normal.ToNumerics(), way, OwnerOf(proxy!));
        return true;
    }

    public static int Ray(Vector3 origin, Vector3 direction, Span<Hit> found, float distance = Edge, int layers = Layers.All,
        TriggerRule triggers = TriggerRule.Include)
    {
        if (!Begin(origin, ref direction, layers, triggers))
            return 0;
        World.DynamicTree.RayCast(origin.ToJitter(), direction.ToJitter(), distance, isWantedByRay, collectRayHit, out _, out _, out _);
        var count = TakeNearest(found);
        foreach (ref var hit in found[..count])
            hit = hit with { Point = origin + direction * hit.Distance };
        return count;
    }

    public static bool SweepSphere(Vector3 center, float radius, Vector3 direction, out Hit hit, float distance, int layers = Layers.All,
        TriggerRule triggers = TriggerRule.Include)
    {
        hit = default;
        if (!Begin(center, ref direction, layers, triggers)
            || !World.DynamicTree.SweepCastSphere(radius, center.ToJitter(), direction.ToJitter(), distance, isWantedBySweep, null,
                out var proxy, out _, out var point, out var normal, out var way))
            return false;
        hit = new Hit(point.ToNumerics(), -normal.ToNumerics(), way, OwnerOf(proxy!));
        return true;
    }

    public static int SweepSphere(Vector3 center, float radius, Vector3 direction, Span<Hit> found, float distance, int layers = Layers.All,
        TriggerRule triggers = TriggerRule.Include)
    {
        if (!Begin(center, ref direction, layers, triggers))
            return 0;
        World.DynamicTree.SweepCastSphere(radius, center.ToJitter(), direction.ToJitter(), distance, isWantedBySweep, collectSweepHit,
            out _, out _, out _, out _, out _);
        return TakeNearest(found);
    }

    /// <summary>
    /// Finds the first collider that a moving box hits. <paramref name="extents"/> are half the size of the box. Colliders that <paramref
    /// name="wanted"/> rejects are ignored.
    /// </summary>
    public static bool SweepBox(Vector3 center, Vector3 extents, Quaternion rotation, Vector3 direction, out Hit hit, float distance,
        int layers = Layers.All, TriggerRule triggers = TriggerRule.Include, Predicate<Collider>? wanted = null)
    {
        hit = default;
        if (!Begin(center, ref direction, layers, triggers, wanted: wanted)
            || !World.DynamicTree.SweepCastBox(extents.ToJitter(), rotation.ToJitter(), center.ToJitter(), direction.ToJitter(), distance,
                isWantedBySweep, null, out var proxy, out _, out var point, out var normal, out var way))
            return false;
        hit = new Hit(point.ToNumerics(), -normal.ToNumerics(), way, OwnerOf(proxy!));
        return true;
    }

    /// <summary>Finds all colliders that touch an upright capsule or a sphere. Returns their number.</summary>
    public static int Overlap(Capsule capsule, Vector3 center, Span<Collider> found, int layers = Layers.All,
        TriggerRule triggers = TriggerRule.Include)
    {
        if (!IsSound(center))
            return 0;
        surroundings.Gather(capsule.At(center), layers, triggers);
        return surroundings.Overlap(capsule, center, found);
    }

    /// <summary>Finds the shortest movement out of the collider that an upright capsule or a sphere penetrates furthest.</summary>
    public static bool PushOut(Capsule capsule, Vector3 center, out Vector3 push, int layers = Layers.All)
    {
        push = default;
        if (!IsSound(center))
            return false;
        surroundings.Gather(capsule.At(center), layers);
        return surroundings.PushOut(capsule, center, out push, out _);
    }

    static bool Begin(Vector3 origin, ref Vector3 direction, int layers, TriggerRule triggers, RigidBody? except = null,
        Predicate<Collider>? wanted = null)
    {
        (unwanted, alsoWanted) = (except, wanted);
        (hits ??= []).Clear();
        wantedLayers = layers;
        wantedTriggers = triggers;
        var length = direction.Length();
        direction /= length;
        return length > 0 && IsSound(origin) && float.IsFinite(length);
    }

    static bool IsWanted(IDynamicTreeProxy proxy)
    {
        var collider = OwnerOf(proxy);
        return (wantedLayers & 1 << collider.Object.Layer) != 0 && (wantedTriggers == TriggerRule.Include || !collider.IsTrigger)
            && (unwanted is null || !ReferenceEquals(collider.Body, unwanted)) && (alsoWanted?.Invoke(collider) ?? true);
    }

    /// <summary>Copies the nearest hits into the buffer. Only the nearest triangle of each mesh is used.</summary>
    static int TakeNearest(Span<Hit> found)
    {
        hits!.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        var count = 0;
        foreach (var hit in hits)
            if (count < found.Length && !Contains(found[..count], hit.Collider))
                found[count++] = hit;
        hits.Clear();
        return count;
    }

    static bool Contains(ReadOnlySpan<Hit> found, Collider collider)
    {
        foreach (ref readonly var hit in found)
            if (ReferenceEquals(hit.Collider, collider))
                return true;
        return false;
    }
}
