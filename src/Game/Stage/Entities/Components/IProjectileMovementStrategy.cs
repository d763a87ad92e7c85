using Engine.Physics;

namespace Veyra.Stage.Entities;

/// One way in which a projectile moves: it shifts the place where the projectile wants to be.
public interface IProjectileMovementStrategy : IDisposable
{
    void AddCompletedCallback(Action onCompleted);

    void UpdateMovement(ProjectileComp projectileComp, float deltaTime);

    void OnCollision(ProjectileComp projectileComp, Ray ray, Hit hit);
}
