using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Engine.Physics;

/// <summary>The shape of a collider as part of a rigid body, which may have several.</summary>
sealed class PartShape(Collider owner, RigidBodyShape shape, JVector offset, JMatrix turn) : TransformedShape(shape, offset, turn)
{
    internal Collider Owner => owner;
}
