using Jitter2.Collision.Shapes;

namespace Engine.Physics;

/// Grows with the largest side of its object's scale.
public sealed class SphereCollider : Collider
{
    public float Radius { get; set => Change(ref field, value); } = 0.5f;

    private protected override IEnumerable<RigidBodyShape> MakeShapes(Vector3 scale) =>
        [new SphereShape(Math.Max(Radius * Math.Max(scale.X, Math.Max(scale.Y, scale.Z)), 0.001f))];
}
