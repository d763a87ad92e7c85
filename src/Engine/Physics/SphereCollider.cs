using Jitter2.Collision.Shapes;

namespace Engine.Physics;

/// <summary>A sphere. Its radius is scaled by the largest axis of the object's scale.</summary>
public sealed class SphereCollider : Collider
{
    public float Radius { get; set => Change(ref field, value); } = 0.5f;

    private protected override IEnumerable<RigidBodyShape> MakeShapes(Vector3 scale) =>
        [new SphereShape(Math.Max(Radius * Math.Max(scale.X, Math.Max(scale.Y, scale.Z)), 0.001f))];
}
