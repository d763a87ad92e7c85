/*
 * Adds Direction * speed * frame time in each step, so 20 m/s over 0.05 s gives 1 m if Direction
 * has unit length.
 */
using System.Numerics;

namespace Veyra.Stage.Entities;

/// <summary>Moves a projectile straight ahead for some seconds.</summary>
public class LinearMovementInTime(Vector3 direction, float speed, float maxTime) : TimedMovement(maxTime)
{
    public Vector3 Direction { get; protected set; } = direction;

    protected sealed override void Move(ProjectileComp projectileComp, float deltaTime) =>
        projectileComp.AddIdealPosition(Direction * (speed * deltaTime));
}
