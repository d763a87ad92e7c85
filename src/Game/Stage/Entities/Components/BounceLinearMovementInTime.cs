using System.Numerics;
using Engine.Physics;

namespace Veyra.Stage.Entities;

/// <summary>Moves a projectile straight ahead for some seconds. It bounces off obstacles.</summary>
public sealed class BounceLinearMovementInTime(Vector3 direction, float speed, float maxTime)
    : LinearMovementInTime(direction, speed, maxTime)
{
    public override void OnCollision(ProjectileComp projectileComp, Ray ray, Hit hit) => Direction = Vector3.Reflect(Direction, hit.Normal);
}
