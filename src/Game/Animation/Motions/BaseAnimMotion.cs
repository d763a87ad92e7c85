using Engine;
using Engine.Animation;
using Engine.Physics;
using Veyra.Framework.Lib;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Moves somebody along while an animation plays that stays in its place. From a pool: who stops it lets go of it.
public abstract class BaseAnimMotion : IReference
{
    protected Transform? _target;
    protected RigidBody? _rigidbody;
    protected PlayState? _state;

    public virtual void Initialize(PlayState state, Transform target, RigidBody? rigidbody) => (_state, _target, _rigidbody) = (state, target, rigidbody);

    public abstract void UpdateMotion();

    public void Stop() => ReferencePool.Release(this);

    public virtual void Clear() => (_state, _target, _rigidbody) = (null, null, null);
}
