using Engine.Physics;

namespace Veyra.Stage.Entities;

/// <summary>A movement of a projectile. It changes the position that the projectile tries to reach.</summary>
public interface IProjectileMovementStrategy : IDisposable
{
    void AddCompletedCallback(Action onCompleted);

    void UpdateMovement(ProjectileComp projectileComp, float deltaTime);

    void OnCollision(ProjectileComp projectileComp, Ray ray, Hit hit);
}
