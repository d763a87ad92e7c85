/*
 * Turns the progress of an animation into steps of the body: each update adds the part of
 * Direction that belongs to the time since the last one.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Physics;

namespace Veyra.World.Animation;

/// <summary>Moves the body at constant speed along <see cref="Direction"/> during one cycle of the animation.</summary>
public sealed class DirectionAnimMotion : BaseAnimMotion
{
    float lastEval;

    public Vector3 Direction { get; set; }

    public override void Initialize(PlayState state, Transform target, RigidBody? rigidbody)
    {
        base.Initialize(state, target, rigidbody);
        lastEval = 0;
    }

    public override void UpdateMotion()
    {
        if (state is not { NormalizedTime: <= 1 and var time })
            return;
        // With Direction (0, 0, 2), going from time 0.25 to 0.5 adds 0.5 to Z.
        if (this.target.Alive() is { } target)
            target.Position += Direction * (time - lastEval);
        lastEval = time;
    }

    public override void Clear()
    {
        Direction = default;
        lastEval = 0;
        base.Clear();
    }
}
