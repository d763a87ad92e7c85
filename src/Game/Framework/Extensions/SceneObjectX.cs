using Engine;

namespace Veyra.Framework.Extension;

public static class SceneObjectX
{
    /// The names from the top of its scene down to it, parted by slashes.
    public static string GetPath(this SceneObject obj) => obj.Transform.Parent is { } parent ? $"{parent.Object.GetPath()}/{obj.Name}" : obj.Name;

    /// Its own layer and that of all below it.
    public static void SetLayerRecursive(this SceneObject o, int layer)
    {
        o.Layer = layer;
        foreach (var child in o.Transform.Children)
            child.Object.SetLayerRecursive(layer);
    }

    public static T GetAndAddComponent<T>(this SceneObject o) where T : Component, new() => o.GetOrAdd<T>();

    public static Component GetAndAddComponent(this SceneObject o, Type type) => o.Components.FirstOrDefault(type.IsInstanceOfType) ?? o.Add(type);
}
