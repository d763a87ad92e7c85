using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Engine.Physics;

/// A collider's shape within a moving body, which may have several.
sealed class PartShape(Collider owner, RigidBodyShape shape, JVector offset, JMatrix turn) : TransformedShape(shape, offset, turn)
{
    internal Collider Owner => owner;
}
