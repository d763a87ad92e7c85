using System.Numerics;
using Engine.Drawing;

namespace Veyra.Framework.Extension;

public static class BoundsEx
{
    /// The box around this one when it is turned about its own centre.
    public static Bounds Rotate(this Bounds bounds, Quaternion rotation)
    {
        var turned = Bounds.Around(Vector3.Zero, bounds.Size).Transformed(Matrix4x4.CreateFromQuaternion(rotation));
        return Bounds.Around(bounds.Center, turned.Size);
    }

    /// Larger by the amount along each axis, on both sides alike.
    public static Bounds Inflate(this Bounds bounds, float amount) => Bounds.Around(bounds.Center, bounds.Size + new Vector3(amount));
}
