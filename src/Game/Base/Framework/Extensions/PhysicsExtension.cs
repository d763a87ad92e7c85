using System.Numerics;
using Engine.Physics;

namespace Veyra.Base.Framework;

public static class PhysicsExtension
{
    /// <summary>Largest number of colliders that a search returns.</summary>
    public const int MAX_ALLOC_COUNT = 32;

    public static RigidBody? AddRigibody(this SceneObject? target, bool useGravity, bool isKinematic)
    {
        if (target.Alive()?.Add<RigidBody>() is not { } body)
            return null;
        (body.UsesGravity, body.IsKinematic) = (useGravity, isKinematic);
        return body;
    }

    /// <summary>
    /// Returns an entry for each collider that touches a box, whose half size is given. The entry is the component of this type on the
    /// collider's object or its parents; null if there is none, or if the collider isn't of the wanted kind (trigger or solid).
    /// </summary>
    public static T?[] GetNeighborsType<T>(Vector3 position, Vector3 size, Quaternion rotation, int layer, TriggerRule query,
        bool isTrigger) where T : class
    {
        var found = new List<Collider>();
        // The sweep is too short to reach anything that the box doesn't touch already.
        while (found.Count < MAX_ALLOC_COUNT && PhysicsWorld.SweepBox(position, size, rotation, Vector3.UnitY, out var hit, 0.001f, layer,
            query, collider => !found.Contains(collider)))
            found.Add(hit.Collider);
        return [.. found.Select(collider => collider.IsTrigger == isTrigger ? collider.Object.GetInParents<T>() : null)];
    }
}
