/*
 * Supplies ColliderPool with boxes, where a larger box becomes solid from further away.
 */
using Engine.Physics;

namespace Veyra.WorldScene;

sealed class BoxColliderPool() : ColliderPool<BoxCollider>(nameof(BoxCollider))
{
    /// <summary>
    /// With a colliderRadiusSqr of 100 and a maxRadiusSqr of 44, the limit is a distance of 12.
    /// </summary>
    protected override bool IsNear(ColliderInstance record, Vector3 away) =>
        away.LengthSquared() - record.maxRadiusSqr <= StreamingSceneManager.colliderRadiusSqr;

    protected override bool TryShape(BoxCollider collider, ColliderInstance record)
    {
        (collider.Center, collider.Size) = (record.center, record.size);
        return true;
    }
}
