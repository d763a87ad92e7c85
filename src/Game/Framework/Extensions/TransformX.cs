/*
 * Edits the place, size and rotation of a transform in single calls. Where only some components
 * change, a method reads the whole vector, alters a copy and assigns it back, so the others keep
 * their values. The overloads that take coordinates leave this to Vector3X.With, which throws an
 * ArgumentException for more than three.
 */
using System.Numerics;
using Engine;

namespace Veyra.Framework.Extension;

public static class TransformX
{
    /// As many components as there are coordinates, from x on; the others stay.
    public static void SetLocalPosition(this Transform xform, params float[] coords) => xform.LocalPosition = Vector3X.With(xform.LocalPosition, coords);

    /// <summary>
    /// One number doesn't scale evenly: from (1, 1, 1), a call with 2 gives (2, 1, 1).
    /// </summary>
    public static void SetLocalScale(this Transform xform, params float[] coords) => xform.LocalScale = Vector3X.With(xform.LocalScale, coords);

    public static void SetLocalX(this Transform xform, float v) => xform.LocalPosition = xform.LocalPosition with { X = v };

    public static void SetLocalY(this Transform xform, float v) => xform.LocalPosition = xform.LocalPosition with { Y = v };

    public static void SetLocalZ(this Transform xform, float v) => xform.LocalPosition = xform.LocalPosition with { Z = v };

    public static void AdjustLocalX(this Transform xform, float delta) => xform.LocalPosition += new Vector3(delta, 0, 0);

    public static void AdjustLocalY(this Transform xform, float delta) => xform.LocalPosition += new Vector3(0, delta, 0);

    public static void AdjustLocalZ(this Transform xform, float delta) => xform.LocalPosition += new Vector3(0, 0, delta);

    /// Mirrors it sideways or upside down.
    public static void Flip(this Transform xform, bool isHorizontal) => xform.LocalScale *= isHorizontal ? new Vector3(-1, 1, 1) : new Vector3(1, -1, 1);

    /// <summary>
    /// Without includeZ it keeps its own depth: (1, 2, 3) given to one at z 9 ends at (1, 2, 9).
    /// </summary>
    public static void SetLocalPosition(this Transform xform, Vector3 pos, bool includeZ) =>
        xform.LocalPosition = includeZ ? pos : pos with { Z = xform.LocalPosition.Z };

    /// <summary>
    /// Here the Z that stays is the one in the world, which differs from the local one under a
    /// parent that is moved, turned or scaled.
    /// </summary>
    public static void SetPosition(this Transform xform, Vector3 pos, bool includeZ) => xform.Position = includeZ ? pos : pos with { Z = xform.Position.Z };

    public static void Reset(this Transform xform) => (xform.LocalPosition, xform.LocalScale, xform.LocalRotation) = (Vector3.Zero, Vector3.One, Quaternion.Identity);

    /// <summary>
    /// Local values are copied, so both cover the same place in the world only if their parents do.
    /// </summary>
    public static void CopyFrom(this Transform xform, Transform rhs) =>
        (xform.LocalPosition, xform.LocalScale, xform.LocalRotation) = (rhs.LocalPosition, rhs.LocalScale, rhs.LocalRotation);
}
