using System.Numerics;
using Engine.Physics;

namespace Veyra.Stage.Entities;

/// Falls as it flies, until it meets something or its time is up.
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
