namespace Engine;

/// A thing in a scene: a place in the tree of transforms, and the components that make it what it is.
public sealed class SceneObject : EngineObject
{
    readonly List<Component> components = [];
    bool isActive;
    int layer;

    /// In the active scene; in the parent's scene when there is one.
    public SceneObject(string name, Transform? parent = null, bool active = true)
    {
        Name = name;
        Transform = new Transform(this);
        components.Add(Transform);
        Scene = parent.Alive()?.Object.Scene ?? Scene.Active;
        if (parent.Alive() is { } alive)
        {
            layer = alive.Object.layer;
            Transform.SetParent(alive, keepWorldPose: false);
        }
        else
            Scene.Add(this);
        isActive = active;
        IsActiveInTree = active && ParentIsActive;
    }

    public string Name { get; set; }

    public string Tag { get; set; } = "";

    /// 0 to 31; what a number means and what collides stands in Layers.
    public int Layer
    {
        get => layer;
        set => layer = value is >= 0 and < 32 ? value
            : throw new ArgumentOutOfRangeException(nameof(value), value, "Layers run from 0 to 31.");
    }

    public Transform Transform { get; }

    public Scene Scene { get; internal set; }

    public IReadOnlyList<Component> Components => components;

    /// Its own flag; what counts is IsActiveInTree.
    public bool IsActive
    {
        get => isActive;
        set
        {
            if (isActive == value || IsDestroyed)
                return;
            isActive = value;
            RefreshActive();
        }
    }

    public bool IsActiveInTree { get; private set; }

    bool ParentIsActive => Transform.Parent?.Object.IsActiveInTree ?? true;

    public T Add<T>() where T : Component, new() => (T)Add(new T());

    public Component Add(Type type) => Add((Component)Activator.CreateInstance(type)!);

    /// The first component that is a T, or null. Interfaces count too.
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T found)
                return found;
        return null;
    }

    public bool TryGet<T>([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out T? component) where T : class =>
        (component = Get<T>()) != null;

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// On this object or the nearest ancestor that has one.
    public T? GetInParents<T>() where T : class
    {
        for (var at = Transform; at != null; at = at.Parent)
            if (at.Object.Get<T>() is { } found)
                return found;
        return null;
    }

    /// On this object or the first descendant that has one, depth first.
    public T? GetInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !IsActiveInTree)
            return null;
        if (Get<T>() is { } own)
            return own;
        // By index, here and below: an enumerator would be allocated for each object.
        for (var i = 0; i < Transform.Children.Count; i++)
            if (Transform.Children[i].Object.GetInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    /// Adds all that this object and its descendants have, depth first.
    public void GetAllInChildren<T>(List<T> found, bool includeInactive = false) where T : class
    {
        if (!includeInactive && !IsActiveInTree)
            return;
        foreach (var component in components)
            if (component is T wanted)
                found.Add(wanted);
        for (var i = 0; i < Transform.Children.Count; i++)
            Transform.Children[i].Object.GetAllInChildren(found, includeInactive);
    }

    public override string ToString() => Name;

    internal void Remove(Component component) => components.Remove(component);

    internal void RefreshActive()
    {
        var active = isActive && ParentIsActive;
        if (active == IsActiveInTree)
            return;
        IsActiveInTree = active;
        // By index: a hook may add components or children.
        for (var i = 0; i < components.Count; i++)
            components[i].RefreshRunning();
        for (var i = 0; i < Transform.Children.Count; i++)
            Transform.Children[i].Object.RefreshActive();
    }

    private protected override void OnDestroying()
    {
        IsActive = false;
        for (var i = Transform.Children.Count - 1; i >= 0; i--)
            Transform.Children[i].Object.DestroyNow();
        for (var i = components.Count - 1; i > 0; i--)
            components[i].DestroyNow();
        if (Transform.Parent != null)
            Transform.Detach();
        else
            Scene.Remove(this);
        Transform.DestroyNow();
    }

    internal Component Add(Component component)
    {
        if (IsDestroyed)
            throw new InvalidOperationException($"'{Name}' is destroyed and takes no {component.GetType().Name}.");
        component.Object = this;
        components.Add(component);
        component.RefreshRunning();
        return component;
    }
}
