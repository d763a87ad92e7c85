namespace Veyra.Base.Framework;

public static class GameObjectExtension
{
    /// <summary>Returns the first descendant with this name, depth first; null if there is none. The object itself doesn't count.</summary>
    public static SceneObject? RecursiveFindChild(this SceneObject parent, string childName) =>
        parent.Transform.Children.Select(child => child.FindDeep(childName)).FirstOrDefault(static at => at != null)?.Object;

    /// <summary>Sets the layer of the object and all its descendants. Does nothing if the object is null.</summary>
    public static void SetLayerRecursively(this SceneObject? obj, int newLayer)
    {
        if (obj.Alive() != null)
            obj!.SetLayerRecursive(newLayer);
    }

    /// <summary>Like <see cref="TransformEx.TransformFindFirstChildByName"/>, for objects.</summary>
    public static SceneObject? TransformFindFirstChildByName(this SceneObject go, string childName) =>
        go.Transform.TransformFindFirstChildByName(childName)?.Object;
}
