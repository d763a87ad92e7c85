using Jitter2.Collision.Shapes;

namespace Engine.Physics;

public sealed class BoxCollider : Collider
{
    public Vector3 Size { get; set => Change(ref field, value); } = Vector3.One;

    private protected override IEnumerable<RigidBodyShape> MakeShapes(Vector3 scale)
    {
        var size = Vector3.Max(Vector3.Abs(Size * scale), new Vector3(0.001f));
        return [new BoxShape(size.X, size.Y, size.Z)];
    }
}
