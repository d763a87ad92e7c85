using System.Numerics;
using Engine.Animation;
using Engine.Physics;

namespace Veyra.World.Animation;

/// <summary>
/// Moves the body along <see cref="Direction"/> during one cycle of the animation. The curve gives the share of the way by time.
/// </summary>
public sealed class DirectionCurveAnimMotion : BaseAnimMotion
{
    float lastEval;

    public Curve? Curve { get; set; }

    public Vector3 Direction { get; set; }

    public override void Initialize(PlayState state, Transform target, RigidBody? rigidbody)
    {
        base.Initialize(state, target, rigidbody);
        lastEval = 0;
    }

    public override void UpdateMotion()
    {
        if (state is not { NormalizedTime: <= 1 and var time } || Curve == null || this.target.Alive() is not { } target)
            return;
        var value = Curve.Evaluate(time);
        target.Position += Direction * (value - lastEval);
        lastEval = value;
    }

    public override void Clear()
    {
        Curve = null;
        Direction = default;
        lastEval = 0;
        base.Clear();
    }
}
