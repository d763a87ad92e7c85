/*
 * Supplies ColliderPool with capsules, judged near by X and Z alone.
 */
using Engine.Physics;

namespace Veyra.WorldScene;

sealed class CapsuleColliderPool() : ColliderPool<CapsuleCollider>(nameof(CapsuleCollider))
{
    /// A square around the player: most are posts, whose height says nothing.
    protected override bool IsNear(ColliderInstance record, Vector3 away) =>
        MathF.Max(away.X * away.X, away.Z * away.Z) <= StreamingSceneManager.colliderRadiusSqr;

    /// <summary>
    /// Sets all four values each time, since a reused capsule still has the shape of its previous
    /// record.
    /// </summary>
    protected override bool TryShape(CapsuleCollider collider, ColliderInstance record)
    {
        (collider.Center, collider.Radius, collider.Height, collider.Direction) = (record.center, record.radius, record.height, record.direction);
        return true;
    }
}
