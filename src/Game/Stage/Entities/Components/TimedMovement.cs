using Engine.Physics;

namespace Veyra.Stage.Entities;

/// <summary>
/// Moves a projectile for some seconds. Its callbacks are called once: when the time is up, or when the flight ends earlier.
/// </summary>
public abstract class TimedMovement(float lifeTime) : IProjectileMovementStrategy
{
    Action? completed;
    float elapsed;

    /// <summary>Seconds since it began.</summary>
    protected float Elapsed => elapsed;

    /// <summary>Which part of its time has passed, from 0 to 1.</summary>
    protected float Share => elapsed / lifeTime;

    /// <summary>The projectile stops flying with this movement. Otherwise others may move it on.</summary>
    protected virtual bool EndsFlight => true;

    public void AddCompletedCallback(Action onCompleted) => completed += onCompleted;

    public void UpdateMovement(ProjectileComp projectileComp, float deltaTime)
    {
        if (elapsed >= lifeTime)
            return;
        elapsed += deltaTime;
        if (elapsed < lifeTime)
            Move(projectileComp, deltaTime);
        else if (EndsFlight)
            projectileComp.IsCompleted = true;
        else
            Dispose();
    }

    public virtual void OnCollision(ProjectileComp projectileComp, Ray ray, Hit hit) { }

    public void Dispose()
    {
        var told = completed;
        completed = null;
        told?.Invoke();
    }

    protected abstract void Move(ProjectileComp projectileComp, float deltaTime);
}
