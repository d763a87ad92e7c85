using System.Numerics;

namespace Veyra.Base.Framework;

/// <summary>Sets parts of a transform. Lists of coordinates may have fewer than three; the others stay as they are.</summary>
public static class TransformX
{
    public static void SetLocalPosition(this Transform xform, float[] coords)
    {
        var position = xform.LocalPosition;
        Vector3X.Set(ref position, coords);
        xform.LocalPosition = position;
    }

    public static void SetLocalScale(this Transform xform, float[] coords)
    {
        var scale = xform.LocalScale;
        Vector3X.Set(ref scale, coords);
        xform.LocalScale = scale;
    }

    public static void SetLocalX(this Transform xform, float v) => xform.LocalPosition = xform.LocalPosition with { X = v };

    public static void SetLocalY(this Transform xform, float v) => xform.LocalPosition = xform.LocalPosition with { Y = v };

    public static void SetLocalZ(this Transform xform, float v) => xform.LocalPosition = xform.LocalPosition with { Z = v };

    public static void AdjustLocalX(this Transform xform, float delta) => xform.AddLocalPositionX(delta);

    public static void AdjustLocalY(this Transform xform, float delta) => xform.AddLocalPositionY(delta);

    public static void AdjustLocalZ(this Transform xform, float delta) => xform.AddLocalPositionZ(delta);

    /// <summary>Mirrors the object to the side or upside down.</summary>
    public static void Flip(this Transform xform, bool isHorizontal) =>
        xform.LocalScale *= isHorizontal ? new Vector3(-1, 1, 1) : new Vector3(1, -1, 1);

    public static void SetLocalPosition(this Transform xform, Vector3 pos, bool includeZ) =>
        xform.LocalPosition = includeZ ? pos : pos with { Z = xform.LocalPosition.Z };

    public static void SetPosition(this Transform xform, Vector3 pos, bool includeZ) =>
        xform.Position = includeZ ? pos : pos with { Z = xform.Position.Z };

    public static void Reset(this Transform xform)
    {
        xform.SetLocalPose(default, Quaternion.Identity);
        xform.LocalScale = Vector3.One;
    }

    /// <summary>Takes over the local position, scale and rotation of another object.</summary>
    public static void CopyFrom(this Transform xform, Transform rhs)
    {
        xform.SetLocalPose(rhs.LocalPosition, rhs.LocalRotation);
        xform.LocalScale = rhs.LocalScale;
    }
}
