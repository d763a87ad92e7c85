using Engine;
using Veyra.Framework.Extension;

namespace Veyra.Gameplay.Extension;

public static class GameObjectExtension
{
    /// Below the parent, depth first.
    public static Transform? RecursiveFindChild(this Transform parent, string childName)
    {
        foreach (var child in parent.Children)
            if (child.FindRecursively(childName) is { } found)
                return found;
        return null;
    }

    public static void SetLayerRecursively(this SceneObject? obj, int newLayer)
    {
        if (obj.Alive() == null)
            return;
        obj!.Layer = newLayer;
        foreach (var child in obj.Transform.Children)
            child.Object.SetLayerRecursively(newLayer);
    }

    public static SceneObject? TransformFindFirstChildByName(this SceneObject go, string childName) => go.Transform.TransformFindFirstChildByName(childName)?.Object;
}
