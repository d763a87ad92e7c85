using Engine.Animation;
using Engine.Physics;

namespace Veyra.World.Animation;

/// <summary>
/// Moves a body while it plays an animation without root motion. Instances are pooled: don't use one after <see cref="Stop"/>.
/// </summary>
public abstract class BaseAnimMotion : IReference
{
    protected Transform? target;
    protected RigidBody? rigidbody;
    protected PlayState? state;

    public virtual void Initialize(PlayState state, Transform target, RigidBody? rigidbody)
    {
        this.state = state;
        this.target = target;
        this.rigidbody = rigidbody;
    }

    public abstract void UpdateMotion();

    public void Stop() => ReferencePool.Release(this);

    public virtual void Clear()
    {
        state = null;
        target = null;
        rigidbody = null;
    }
}
