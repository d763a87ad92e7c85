/*
 * Moves the target by Direction times the progress since the last update. From a normalized time
 * of 0.25 to 0.5, a Direction of (0, 0, 2) adds 0.5 to Z. Past 1 nothing moves, so further rounds
 * of a loop add nothing.
 */
using System.Numerics;
using Engine;
using Engine.Animation;
using Engine.Physics;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Evenly along a way, over one round of the animation.
public sealed class DirectionAnimMotion : BaseAnimMotion
{
    float _lastEval;

    public Vector3 Direction { get; set; }

    public override void Initialize(PlayState state, Transform target, RigidBody? rigidbody)
    {
        base.Initialize(state, target, rigidbody);
        _lastEval = 0;
    }

    public override void UpdateMotion()
    {
        if (_state is not { NormalizedTime: <= 1 and var time })
            return;
        if (_target.Alive() is { } target)
            target.Position += Direction * (time - _lastEval);
        // Moves on even without a living target, so the missed part isn't made up for later.
        _lastEval = time;
    }

    public override void Clear()
    {
        (Direction, _lastEval) = (default, 0);
        base.Clear();
    }
}
