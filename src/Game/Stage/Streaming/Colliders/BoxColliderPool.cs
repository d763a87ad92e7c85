/*
 * Supplies the distance test and the shape of boxes to the shared pool, which calls TryShape only
 * when a near collider isn't shown yet.
 */
using Engine.Physics;

namespace Veyra.Stage.Streaming;

sealed class BoxColliderPool() : ColliderPool<BoxCollider>(nameof(BoxCollider))
{
    /// <summary>
    /// Large boxes count as near from farther away: with a limit of 100 and maxRadiusSqr 44, the
    /// distance may be up to 12.
    /// </summary>
    protected override bool IsNear(ColliderInstance record, Vector3 away) =>
        away.LengthSquared() - record.maxRadiusSqr <= StreamingSceneManager.colliderRadiusSqr;

    protected override bool TryShape(BoxCollider collider, ColliderInstance record)
    {
        collider.Center = record.center;
        collider.Size = record.size;
        return true;
    }
}
