/*
 * Supplies the distance test and the shape of spheres to the shared pool; nothing has to be
 * loaded, so shaping succeeds at once.
 */
using Engine.Physics;

namespace Veyra.Stage.Streaming;

sealed class SphereColliderPool() : ColliderPool<SphereCollider>(nameof(SphereCollider))
{
    /// <summary>
    /// The squares are compared, not the lengths: with a limit of 100 and a radius of 7.5, the
    /// distance may be up to 12.5.
    /// </summary>
    protected override bool IsNear(ColliderInstance record, Vector3 away) =>
        away.LengthSquared() - record.radius * record.radius <= StreamingSceneManager.colliderRadiusSqr;

    protected override bool TryShape(SphereCollider collider, ColliderInstance record)
    {
        collider.Center = record.center;
        collider.Radius = record.radius;
        return true;
    }
}
