/*
 * Each frame refreshes the flight's state from the body and the target, lets the trace compute the
 * next pose and applies it to the projectile.
 */
namespace Veyra.World.Combat;

/// <summary>Moves a projectile along a trace until it reaches its target or its time is over.</summary>
public sealed class TraceMovement(ThrowableTraceConfig trace, Vector3 direction, Func<Vector3> target) : TimedMovement(trace.lifeTime)
{
    ThrowableMoveInfo? info;

    protected override void Move(ProjectileComp projectileComp, float deltaTime)
    {
        var body = ((BaseEntity)projectileComp.Owner!).Transform;
        if (info == null)
            (info = new ThrowableMoveInfo()).Launch(body.Position, Vector3.Normalize(direction));
        (info.Position, info.Target, info.Duration, info.DeltaTime) = (body.Position, target(), Elapsed, deltaTime);
        var (next, turn) = trace.NextFrame(info);
        projectileComp.SetIdealPosition(next);
        body.Rotation = info.Rotation = turn;
        // Exact equality works for TrackingTraceConfig, which returns the target itself once it is
        // within one step; |= keeps a completion set earlier.
        projectileComp.IsCompleted |= next == info.Target;
    }
}
