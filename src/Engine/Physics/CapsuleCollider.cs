/*
 * Gives Collider a capsule shape along one of the object's axes. SizeAt turns radius, total height
 * and scale into Jitter's measures, both for new shapes and for a static collider's kept shape.
 * Turn supplies the rotation that Collider applies when it attaches.
 */
using Jitter2.Collision.Shapes;

namespace Engine.Physics;

public sealed class CapsuleCollider : Collider
{
    public float Radius { get; set => Change(ref field, value); } = 0.5f;

    /// <summary>Total height, including the rounded ends.</summary>
    public float Height { get; set => Change(ref field, value); } = 2;

    /// <summary>Axis of the capsule: 0 for X, 1 for Y, 2 for Z.</summary>
    public int Direction { get; set => Change(ref field, value); } = 1;

    /// <summary>
    /// Jitter's capsule lies along Y, so a quarter turn about Z lays it along X, and one about X
    /// along Z.
    /// </summary>
    private protected override Quaternion Turn => Direction switch
    {
        0 => Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 2),
        2 => Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2),
        _ => Quaternion.Identity,
    };

    private protected override bool TryReshape(RigidBodyShape shape, Vector3 scale)
    {
        var capsule = (CapsuleShape)shape;
        (capsule.Radius, capsule.Length) = SizeAt(scale);
        return true;
    }

    private protected override IEnumerable<RigidBodyShape> MakeShapes(Vector3 scale)
    {
        var (radius, length) = SizeAt(scale);
        return [new CapsuleShape(radius, length)];
    }

    (float Radius, float Length) SizeAt(Vector3 scale)
    {
        var (along, across) = Direction switch
        {
            0 => (scale.X, Math.Max(scale.Y, scale.Z)),
            2 => (scale.Z, Math.Max(scale.X, scale.Y)),
            _ => (scale.Y, Math.Max(scale.X, scale.Z)),
        };
        var radius = Math.Max(Radius * across, 0.001f);
        // Jitter's length excludes the round ends: radius 0.5 and height 2 at scale (1, 3, 2) give
        // radius 1 and length 6 - 2 = 4.
        return (radius, Math.Max(Height * along - 2 * radius, 0.001f));
    }
}
