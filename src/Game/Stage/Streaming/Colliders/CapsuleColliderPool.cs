using Engine.Physics;

namespace Veyra.Stage.Streaming;

sealed class CapsuleColliderPool() : ColliderPool<CapsuleCollider>(nameof(CapsuleCollider))
{
    /// A square around the player: most are posts, whose height says nothing.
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
