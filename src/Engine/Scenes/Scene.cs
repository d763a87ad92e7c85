namespace Engine;

/// <summary>A set of root objects that are loaded and unloaded together. Several scenes can be loaded at the same time.</summary>
public sealed class Scene
{
    static readonly List<Scene> loaded = [new Scene("Main")];

    readonly List<SceneObject> roots = [];

    Scene(string name) => Name = name;

    /// <summary>The scene that exists as long as the program runs.</summary>
    public static Scene Main => loaded[0];

    /// <summary>The scene to which new root objects are added.</summary>
    public static Scene Active { get; private set; } = Main;

    public static IReadOnlyList<Scene> Loaded => loaded;

    public string Name { get; }

    public bool IsLoaded => loaded.Contains(this);

    public IReadOnlyList<SceneObject> Roots => roots;

    public static Scene Open(string name, bool activate = true)
    {
        var scene = new Scene(name);
        loaded.Add(scene);
        if (activate)
            Active = scene;
        return scene;
    }

    /// <summary>Unloads all scenes except this one and the main scene.</summary>
    public void UnloadOthers()
    {
        for (var i = loaded.Count - 1; i > 0; i--)
            if (loaded[i] != this)
                loaded[i].Unload();
    }

    /// <summary>Destroys all objects of the scene.</summary>
    public void Unload()
    {
        if (this == Main)
            throw new InvalidOperationException("The main scene stays until the program ends.");
        for (var i = roots.Count - 1; i >= 0; i--)
            roots[i].DestroyNow();
        loaded.Remove(this);
        if (Active == this)
            Active = Main;
    }

    public void Activate() => Active = IsLoaded ? this : throw new InvalidOperationException($"Scene '{Name}' is not loaded.");

    /// <summary>Returns the first component of this type in all loaded scenes, or null.</summary>
    public static T? Find<T>(bool includeInactive = false) where T : class
    {
        foreach (var scene in loaded)
            foreach (var root in scene.roots)
                if (root.GetInChildren<T>(includeInactive) is { } found)
                    return found;
        return null;
    }

    public static List<T> FindAll<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        foreach (var scene in loaded)
            foreach (var root in scene.roots)
                root.GetAllInChildren(found, includeInactive);
        return found;
    }

    /// <summary>Returns the first active object with this name, depth first.</summary>
    public static SceneObject? FindByName(string name) => FindFirst(name, static (found, wanted) => found.Name == wanted);

    internal void Add(SceneObject root)
    {
        root.Scene = this;
        roots.Add(root);
    }

    internal void Remove(SceneObject root) => roots.Remove(root);

    static SceneObject? FindFirst(string wanted, Func<SceneObject, string, bool> matches)
    {
        foreach (var scene in loaded)
            foreach (var root in scene.roots)
                if (Search(root) is { } found)
                    return found;
        return null;

        SceneObject? Search(SceneObject at)
        {
            if (!at.IsActiveInTree)
                return null;
            if (matches(at, wanted))
                return at;
            foreach (var child in at.Transform.Children)
                if (Search(child.Object) is { } found)
                    return found;
            return null;
        }
    }
}
