using System.Numerics;
using Engine.Drawing;

namespace Veyra.Base.Framework;

public static class BoundsEx
{
    /// <summary>Returns the axis-aligned box around this box after a rotation about its own centre.</summary>
    public static Bounds Rotate(this Bounds bounds, Quaternion rotation) =>
        Bounds.Around(bounds.Center, Bounds.Around(default, bounds.Size).Transformed(Matrix4x4.CreateFromQuaternion(rotation)).Size);

    /// <summary>Enlarges the box around its centre. The amount is added to the size along each axis.</summary>
    public static Bounds Inflate(this Bounds bounds, float amount) => Bounds.Around(bounds.Center, bounds.Size + new Vector3(amount));
}
