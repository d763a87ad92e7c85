using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Engine.Physics;

/// Directions may have any length, distances are metres. A buffer that is too small gets the nearest, in no order.
/// Between steps many threads can ask for rays and sweeps at once: each keeps what it searches for itself.
public static partial class PhysicsWorld
{
    static readonly Surroundings surroundings = new();
    static readonly DynamicTree.RayCastFilterPre isWantedByRay = IsWanted;
    static readonly DynamicTree.SweepCastFilterPre isWantedBySweep = IsWanted;

    /// What a ray starts in, it doesn't see.
    static readonly DynamicTree.RayCastFilterPost startsOutside = static result => result.Lambda > 0 || result.Normal != default;

    /// By refusing every hit, the search is made to go on to the next.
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

    /// Passes over the colliders of one body, if that is told.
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

    /// Extents are half the size of the box. It passes through whatever isn't wanted.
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

    /// All colliders that an upright capsule, or a sphere, touches.
    public static int Overlap(Capsule capsule, Vector3 center, Span<Collider> found, int layers = Layers.All,
        TriggerRule triggers = TriggerRule.Include)
    {
        if (!IsSound(center))
            return 0;
        surroundings.Gather(capsule.At(center), layers, triggers);
        return surroundings.Overlap(capsule, center, found);
    }

    /// The shortest way out of the colliders that an upright capsule, or a sphere, is deepest in.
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

    /// A mesh counts once, with its nearest triangle.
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
