using CitySim.Core;
using Engine.Physics;

namespace Veyra.World.Cameras;

/// <summary>
/// Finds obstacles in the camera's way. Ignores everything inside the exclusion box, all colliders of the object that the box belongs to,
/// and objects with the given tags.
/// </summary>
public static class CameraPhysics
{
    static readonly Hit[] raycastHitsBuffer = new Hit[10];

    public static bool RaycastWithExclusionCollider(Vector3 origin, Vector3 direction, float maxDistance, out Hit hit, int layers,
        BoxCollider? exclusion = null, string[]? exclusionTags = null) =>
        FindNearest(PhysicsWorld.Ray(origin, direction, raycastHitsBuffer, maxDistance, layers, TriggerRule.Ignore), out hit, exclusion,
            exclusionTags);

    public static bool SphereCastWithExclusionCollider(Vector3 origin, float radius, Vector3 direction, float maxDistance, out Hit hit,
        int layers, BoxCollider? exclusion = null, string[]? exclusionTags = null, float thinnest = 0)
    {
        var count = PhysicsWorld.SweepSphere(origin, radius, direction, raycastHitsBuffer, maxDistance, layers, TriggerRule.Ignore);
        var isInside = false;
        foreach (ref readonly var found in raycastHitsBuffer.AsSpan(0, count))
            isInside |= found.Distance <= 0;
        var isFound = FindNearest(count, out hit, exclusion, exclusionTags, thinnest);
        if (!isInside)
            return isFound;
        // A sphere that overlaps a wall at its start doesn't detect that wall, so a ray from its centre is used as well.
        const float longer = 20;
        count = PhysicsWorld.Ray(origin, direction, raycastHitsBuffer, maxDistance + radius * longer, layers, TriggerRule.Ignore);
        if (!FindNearest(count, out var straight, exclusion, exclusionTags, thinnest))
            return isFound;
        var until = straight.Distance - radius / Math.Max(-Vector3.Dot(Vector3.Normalize(direction), straight.Normal), 1 / longer);
        if (until >= Math.Min(hit.Distance, maxDistance))
            return isFound;
        hit = straight with { Distance = Math.Max(until, 0.001f) };
        return true;
    }

    public static bool CheckPointWithinOrientedBoxCollider(BoxCollider box, Vector3 point)
    {
        var inside = Vector3.Abs(box.Transform.ToLocal(point) - box.Center) * 2;
        return inside.X <= box.Size.X && inside.Y <= box.Size.Y && inside.Z <= box.Size.Z;
    }

    /// <summary>Ignores traffic behind the driver, which isn't drawn when it would block the view.</summary>
    static bool IsLeftOut(Collider collider) => FilmedPlayer.Vehicle != null && collider.Object.Get<CityBody>() != null;

    /// <summary>Returns true for thin posts and low objects such as benches, which don't stop the camera. Walls and boards do.</summary>
    static bool IsSlim(Collider collider, float thinnest)
    {
        const float wide = 0.9f, high = 1.3f;
        return thinnest > 0 && Layers.NameOf(collider.Object.Layer) == "Sundries" && collider.Bounds.Size is var size
            && MathF.Min(size.X, size.Z) < thinnest && (size.Y < high || MathF.Max(size.X, size.Z) < wide);
    }

    static bool FindNearest(int count, out Hit hit, BoxCollider? exclusion, string[]? exclusionTags, float thinnest = 0)
    {
        hit = new Hit(default, default, float.MaxValue, null!);
        foreach (ref readonly var found in raycastHitsBuffer.AsSpan(0, count))
            // A distance of 0 means that the cast started inside the collider.
            if (found.Distance > 0 && found.Distance < hit.Distance && !IsLeftOut(found.Collider) && !IsSlim(found.Collider, thinnest)
                && (exclusion is null || !CheckPointWithinOrientedBoxCollider(exclusion, found.Point)
                    && !(exclusion.Body is { } own && own == found.Collider.Body)))
                hit = found;
        return hit.Collider is { } collider && (exclusionTags == null || Array.IndexOf(exclusionTags, collider.Object.Tag) < 0);
    }
}
