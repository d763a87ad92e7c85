using Engine.Physics;

namespace Veyra.Stage.Entities;

/// <summary>Moves a projectile for some seconds. Its callbacks are called once, when the time is up or the flight ends earlier.</summary>
public abstract class TimedMovement(float lifeTime) : IProjectileMovementStrategy
{
    Action? completed;
    float elapsed;

    /// <summary>Seconds since the start of the movement.</summary>
    protected float Elapsed => elapsed;

    /// <summary>Elapsed fraction of the time, from 0 to 1.</summary>
    protected float Share => elapsed / lifeTime;

    /// <summary>Whether the flight ends together with this movement. If not, other movements may continue it.</summary>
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
