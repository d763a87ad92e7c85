using System.Numerics;

namespace Veyra.Stage.Entities;

/// <summary>Ends a projectile's flight at the first obstacle and reports its position.</summary>
public sealed class DestroyAfter1Collision(Action<Vector3> destroyCallback) : IProjectileCollisionStrategy
{
    Vector3? place;

    public void CheckCollision(ProjectileComp projectileComp)
    {
        projectileComp.IsMoving = false;
        projectileComp.IsCompleted = true;
        place ??= projectileComp.LastHit?.Point;
    }

    public void Dispose()
    {
        if (place is { } met)
            destroyCallback(met);
        place = null;
    }
}
