using System.Numerics;
using Engine.Physics;

namespace Veyra.Stage.Entities;

/// <summary>Flies straight on for some seconds, and off again from what it meets.</summary>
public sealed class BounceLinearMovementInTime(Vector3 direction, float speed, float maxTime) : LinearMovementInTime(direction, speed, maxTime)
{
    public override void OnCollision(ProjectileComp projectileComp, Ray ray, Hit hit) => Direction = Vector3.Reflect(Direction, hit.Normal);
}
