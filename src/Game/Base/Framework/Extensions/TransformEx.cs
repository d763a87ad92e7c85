namespace Veyra.Base.Framework;

public static class TransformEx
{
    /// <summary>Returns the first transform with this name, depth first, beginning with the parent itself; null if there is none.</summary>
    public static Transform? FindRecursively(this Transform parent, string name) => parent.FindDeep(name);

    /// <summary>
    /// Returns the child at a name or path, or else the first match below the children, one after the other. Returns null if there is none.
    /// </summary>
    public static Transform? TransformFindFirstChildByName(this Transform go, string childName)
    {
        if (go.Find(childName) is { } direct)
            return direct;
        foreach (var child in go.Children)
            if (child.TransformFindFirstChildByName(childName) is { } found)
                return found;
        return null;
    }

    /// <summary>Returns whether the first object is in front of the second one, which may look in any direction.</summary>
    public static bool IsInFront(this Transform a, Transform b) => Vector3.Dot(b.Forward, a.Position - b.Position) > 0;

    /// <summary>Returns the direction to the side of the object on which the position lies: its right, or the opposite.</summary>
    public static Vector3 GetLeftOrRightDirection(this Transform transform, Vector3 position) =>
        Vector3.Dot(transform.Right, position - transform.Position) >= 0 ? transform.Right : -transform.Right;

    public static void AddLocalPositionX(this Transform transform, float x) => transform.AddLocalPositionXYZ(x, 0, 0);

    public static void AddLocalPositionY(this Transform transform, float y) => transform.AddLocalPositionXYZ(0, y, 0);

    public static void AddLocalPositionZ(this Transform transform, float z) => transform.AddLocalPositionXYZ(0, 0, z);

    public static void AddLocalPositionXY(this Transform transform, float x, float y) => transform.AddLocalPositionXYZ(x, y, 0);

    public static void AddLocalPositionXZ(this Transform transform, float x, float z) => transform.AddLocalPositionXYZ(x, 0, z);

    public static void AddLocalPositionYZ(this Transform transform, float y, float z) => transform.AddLocalPositionXYZ(0, y, z);

    public static void AddLocalPositionXYZ(this Transform transform, float x, float y, float z) =>
        transform.LocalPosition += new Vector3(x, y, z);

    public static void SetLocalPositionXY(this Transform transform, float x, float y) =>
        transform.LocalPosition = transform.LocalPosition with { X = x, Y = y };
}
