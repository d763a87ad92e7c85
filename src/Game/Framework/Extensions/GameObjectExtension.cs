/*
 * Searches and changes whole trees of scene objects.
 */
using Engine;
using Veyra.Framework.Extension;

namespace Veyra.Gameplay.Extension;

public static class GameObjectExtension
{
    /// Below the parent, depth first.
    public static Transform? RecursiveFindChild(this Transform parent, string childName)
    {
        // Starts at the children, so the parent itself is never the result, even if it has the
        // name.
        foreach (var child in parent.Children)
            if (child.FindDeep(childName) is { } found)
                return found;
        return null;
    }

    /// <summary>
    /// Does nothing for an object that is null or no longer alive.
    /// </summary>
    public static void SetLayerRecursively(this SceneObject? obj, int newLayer) => obj.Alive()?.SetLayerRecursive(newLayer);
}
