using Engine.Physics;

namespace Veyra.Stage.Streaming;

sealed class CapsuleColliderPool() : ColliderPool<CapsuleCollider>(nameof(CapsuleCollider))
{
    /// <summary>
    /// Returns whether a collider is within a square around the player. Its height is ignored, because most capsules are posts.
    /// </summary>
    protected override bool IsNear(ColliderInstance record, Vector3 away) =>
        MathF.Max(away.X * away.X, away.Z * away.Z) <= StreamingSceneManager.colliderRadiusSqr;

    protected override bool TryShape(CapsuleCollider collider, ColliderInstance record)
    {
        collider.Center = record.center;
        collider.Radius = record.radius;
        collider.Height = record.height;
        collider.Direction = record.direction;
        return true;
    }
}
