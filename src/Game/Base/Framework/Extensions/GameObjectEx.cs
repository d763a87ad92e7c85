namespace Veyra.Base.Framework;

public static class GameObjectEx
{
    /// <summary>Returns the first object with this name in all loaded scenes, active or not; null if there is none.</summary>
    public static SceneObject? FindInactive(string name) =>
        Scene.Loaded.SelectMany(static scene => scene.Roots).Select(root => root.Transform.FindDeep(name))
            .FirstOrDefault(static at => at != null)?.Object;

    public static TComp GetOrAddComponent<TComp>(this SceneObject obj) where TComp : Component, new() => obj.GetOrAdd<TComp>();
}
