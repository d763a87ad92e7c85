/*
 * Searches below a transform, tests on which side of it a place lies, and changes single axes of a
 * local position. The Add methods move by an amount, while SetLocalPositionXY replaces the values.
 */
using System.Numerics;
using Engine;

namespace Veyra.Framework.Extension;

public static class TransformEx
{
    /// This one or the first below it with the name, depth first.
    public static Transform? FindRecursively(this Transform parent, string name) => parent.FindDeep(name);

    /// Below this one: by a name or path among the children first, then in each child's tree.
    public static Transform? TransformFindFirstChildByName(this Transform go, string childName)
    {
        // The direct lookup comes before the descent, so a child with the name wins over a
        // grandchild in an earlier branch. The same holds again at each level below.
        if (go.Find(childName) is { } direct)
            return direct;
        foreach (var child in go.Children)
            if (child.TransformFindFirstChildByName(childName) is { } found)
                return found;
        return null;
    }

    /// <summary>
    /// With b at the origin and its forward at (0, 0, 1), a place at (3, 0, 2) gives 2 and is in
    /// front. Exactly beside b gives 0, which doesn't count.
    /// </summary>
    public static bool IsInFront(this Transform a, Transform b) => Vector3.Dot(b.Forward, a.Position - b.Position) > 0;

    /// The side on which a place lies: right, or its opposite.
    public static Vector3 GetLeftOrRightDirection(this Transform transform, Vector3 position) =>
        Vector3.Dot(transform.Right, position - transform.Position) >= 0 ? transform.Right : -transform.Right;

    /// <summary>
    /// The amount is along the parent's axes, as with all the Add methods here, not along the
    /// world's or its own.
    /// </summary>
    public static void AddLocalPositionX(this Transform transform, float x) => transform.LocalPosition += new Vector3(x, 0, 0);

    public static void AddLocalPositionY(this Transform transform, float y) => transform.LocalPosition += new Vector3(0, y, 0);

    public static void AddLocalPositionZ(this Transform transform, float z) => transform.LocalPosition += new Vector3(0, 0, z);

    public static void AddLocalPositionXY(this Transform transform, float x, float y) => transform.LocalPosition += new Vector3(x, y, 0);

    public static void AddLocalPositionXZ(this Transform transform, float x, float z) => transform.LocalPosition += new Vector3(x, 0, z);

    public static void AddLocalPositionYZ(this Transform transform, float y, float z) => transform.LocalPosition += new Vector3(0, y, z);

    public static void AddLocalPositionXYZ(this Transform transform, float x, float y, float z) => transform.LocalPosition += new Vector3(x, y, z);

    /// <summary>
    /// Z keeps its value.
    /// </summary>
    public static void SetLocalPositionXY(this Transform transform, float x, float y) => transform.LocalPosition = new Vector3(x, y, transform.LocalPosition.Z);
}
