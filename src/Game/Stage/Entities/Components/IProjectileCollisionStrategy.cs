namespace Veyra.Stage.Entities;

/// <summary>Defines what happens when a projectile hits an obstacle.</summary>
public interface IProjectileCollisionStrategy : IDisposable
{
    void CheckCollision(ProjectileComp projectileComp);
}
