/*
 * Integrates a velocity under gravity and marks the projectile as completed on collision or
 * timeout; callbacks run only on Dispose.
 */
using Engine.Physics;

namespace Veyra.World.Entities;

/// Falls as it flies, until it meets something or its time is up.
public sealed class ParabolaMovement(Vector3 velocity, float lifeTime) : IProjectileMovementStrategy
{
    const float Gravity = 9.8f;

    Action? completed;

    public void AddCompletedCallback(Action onCompleted) => completed += onCompleted;

    public void UpdateMovement(ProjectileComp projectileComp, float deltaTime)
    {
        projectileComp.IsCompleted = (lifeTime -= deltaTime) <= 0;
        // Gravity acts before the move: from level flight, a frame of 0.1 s gives -0.98 m/s and a
        // drop of 0.098 m.
        velocity.Y -= Gravity * deltaTime;
        projectileComp.AddIdealPosition(velocity * deltaTime);
    }

    public void OnCollision(ProjectileComp projectileComp, Ray ray, Hit hit) => projectileComp.IsCompleted = true;

    public void Dispose()
    {
        completed?.Invoke();
        completed = null;
    }
}
