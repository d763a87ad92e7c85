using System.Numerics;
using Engine.Physics;

namespace Veyra.Stage.Entities;

/// <summary>Moves a projectile along a ballistic curve, until it hits an obstacle or its time is up.</summary>
public sealed class ParabolaMovement(Vector3 velocity, float lifeTime) : TimedMovement(lifeTime)
{
    const float Gravity = 9.8f;

    public override void OnCollision(ProjectileComp projectileComp, Ray ray, Hit hit) => projectileComp.IsCompleted = true;

    protected override void Move(ProjectileComp projectileComp, float deltaTime)
    {
        velocity.Y -= Gravity * deltaTime;
        projectileComp.AddIdealPosition(velocity * deltaTime);
    }
}
