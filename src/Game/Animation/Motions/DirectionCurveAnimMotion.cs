/*
 * Moves the target by Direction times the change of the curve's value since the last update. If
 * the value goes from 0.5 to 0.8, that is 0.3 of Direction; a falling curve leads back. Nothing
 * moves past a normalized time of 1 or without a curve.
 */
using System.Numerics;
using Engine;
using Engine.Animation;
using Engine.Physics;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Along a way, by a curve over one round of the animation.
public sealed class DirectionCurveAnimMotion : BaseAnimMotion
{
    float _lastEval;

    public Curve? Curve { get; set; }

    public Vector3 Direction { get; set; }

    public override void Initialize(PlayState state, Transform target, RigidBody? rigidbody)
    {
        base.Initialize(state, target, rigidbody);
        // The first update thus applies the curve's whole value at that time. Direction and Curve
        // stay, since the factory sets them before this call.
        _lastEval = 0;
    }

    public override void UpdateMotion()
    {
        if (_state is not { NormalizedTime: <= 1 and var time } || Curve == null || _target.Alive() is not { } target)
            return;
        var value = Curve.Evaluate(time);
        target.Position += Direction * (value - _lastEval);
        _lastEval = value;
    }

    public override void Clear()
    {
        (Curve, Direction, _lastEval) = (null, default, 0);
        base.Clear();
    }
}
