using System.Numerics;
using Engine;

namespace Veyra.Framework.Extension;

public static class TransformEx
{
    /// Below this one: by a name or path among the children first, then in each child's tree.
    public static Transform? TransformFindFirstChildByName(this Transform go, string childName)
    {
        if (go.Find(childName) is { } direct)
            return direct;
        foreach (var child in go.Children)
            if (child.TransformFindFirstChildByName(childName) is { } found)
                return found;
        return null;
    }

    public static bool IsInFront(this Transform a, Transform b) => Vector3.Dot(b.Forward, a.Position - b.Position) > 0;

    /// The side on which a place lies: right, or its opposite.
    public static Vector3 GetLeftOrRightDirection(this Transform transform, Vector3 position) =>
        Vector3.Dot(transform.Right, position - transform.Position) >= 0 ? transform.Right : -transform.Right;
}
