/*
 * Gives Collider a box shape, whose edges are the size times the object's scale.
 */
using Jitter2.Collision.Shapes;

namespace Engine.Physics;

public sealed class BoxCollider : Collider
{
    public Vector3 Size { get; set => Change(ref field, value); } = Vector3.One;

    private protected override bool TryReshape(RigidBodyShape shape, Vector3 scale)
    {
        ((BoxShape)shape).Size = SizeAt(scale).ToJitter();
        return true;
    }

    private protected override IEnumerable<RigidBodyShape> MakeShapes(Vector3 scale) => [new BoxShape(SizeAt(scale).ToJitter())];

    /// <summary>
    /// Edges stay positive: a size of (-2, 0, 1) at scale 1 gives (2, 0.001, 1).
    /// </summary>
    Vector3 SizeAt(Vector3 scale) => Vector3.Max(Vector3.Abs(Size * scale), new Vector3(0.001f));
}
