using System.Numerics;

namespace Veyra.Stage.Entities;

/// <summary>Moves a projectile together with a target, so that it stays at the same place beside it.</summary>
public sealed class KeepRelativeStillWithTarget(Transform target, float lastTime) : TimedMovement(lastTime)
{
    Vector3 lastPosition = target.Position;

    protected override bool EndsFlight => false;

    protected override void Move(ProjectileComp projectileComp, float deltaTime)
    {
        if (target.Alive() == null)
            return;
        projectileComp.AddIdealPosition(target.Position - lastPosition);
        lastPosition = target.Position;
    }
}
