using Engine;
using Veyra.Framework.Extension;

namespace Veyra.Gameplay.Lib;

/// Looks for objects by name below others.
public static class TransformExtension
{
    public static SceneObject? TransformFindFirstChildByName(this SceneObject sceneObject, string childName) => sceneObject.Transform.TransformFindFirstChildByName(childName)?.Object;

    /// The deepest of the last ones; the object itself counts when nothing below it does.
    public static Transform? TransformReverseFindFirstChildByName(this Transform transform, string childName)
    {
        for (var i = transform.Children.Count - 1; i >= 0; i--)
            if (transform.Children[i].TransformReverseFindFirstChildByName(childName) is { } found)
                return found;
        return transform.Object.Name == childName ? transform : null;
    }

    /// Adds to the list. Whether it holds any then.
    public static bool TransformFindAllChildByName(this Transform transform, List<Transform> list, string childName)
    {
        foreach (var child in transform.Children)
        {
            if (child.Object.Name == childName)
                list.Add(child);
            child.TransformFindAllChildByName(list, childName);
        }
        return list.Count > 0;
    }

    public static bool TransformFindAllChildByName(this SceneObject sceneObject, List<SceneObject> list, string childName)
    {
        var found = new List<Transform>();
        sceneObject.Transform.TransformFindAllChildByName(found, childName);
        list.AddRange(found.Select(static transform => transform.Object));
        return list.Count > 0;
    }

    /// The names of the object and of all below it.
    public static List<string> GetAllBindPointName(this Transform? transform)
    {
        if (transform.Alive() is not { } root)
            return ["无"];
        var names = new List<string>();
        Collect(root);
        return names;

        void Collect(Transform at)
        {
            names.Add(at.Object.Name);
            foreach (var child in at.Children)
                Collect(child);
        }
    }

    public static List<string> GetAllBindPointName(this SceneObject? sceneObject) => sceneObject.Alive()?.Transform.GetAllBindPointName() ?? ["无"];

    /// Added when there is none yet.
    public static T TryGetComponent<T>(this SceneObject sceneObject) where T : Component, new() => sceneObject.GetOrAdd<T>();

    public static T TryGetComponent<T>(this Transform transform) where T : Component, new() => transform.Object.GetOrAdd<T>();
}
