/*
 * Covers 1 - (1 - Share)² of the offset, so half the time gives 1 - 0.25 = 75% of the way.
 */
using System.Numerics;

namespace Veyra.Stage.Entities;

/// <summary>Moves a projectile by an offset, with decreasing speed.</summary>
public sealed class SlowDownToTarget(Vector3 offset, float slowDownTime) : TimedMovement(slowDownTime)
{
    Vector3 reached;

    protected override bool EndsFlight => false;

    protected override void Move(ProjectileComp projectileComp, float deltaTime)
    {
        var left = 1 - Share;
        var next = offset * (1 - left * left);
        // Adds only the progress since the last step, because AddIdealPosition accumulates.
        projectileComp.AddIdealPosition(next - reached);
        reached = next;
    }
}
