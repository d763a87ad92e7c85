/*
 * Finds scene objects by name throughout the loaded scenes, and gets a component or adds it where
 * it is missing.
 */
using Engine;

namespace Veyra.Framework.Extension;

public static class GameObjectEx
{
    /// Active or not.
    public static SceneObject? FindInactive(string name)
    {
        foreach (var scene in Scene.Loaded)
            foreach (var root in scene.Roots)
                if (root.Transform.FindDeep(name) is { } found)
                    return found.Object;
        // When several share the name, the first in scene and root order wins.
        return null;
    }

    public static TComp GetOrAddComponent<TComp>(this SceneObject obj) where TComp : Component, new() => obj.GetOrAdd<TComp>();
}
