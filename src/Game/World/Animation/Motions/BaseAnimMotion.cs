using Engine.Animation;
using Engine.Physics;

namespace Veyra.World.Animation;

/// Moves somebody along while an animation plays that stays in its place. From a pool: who stops it lets go of it.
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
