namespace Veyra.Stage.Entities;

/// What becomes of a projectile that met something.
public interface IProjectileCollisionStrategy : IDisposable
{
    void CheckCollision(ProjectileComp projectileComp);
}
