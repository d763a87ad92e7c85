namespace Engine;

/// <summary>An object in a scene, with a <see cref="Transform"/> and further components.</summary>
public sealed class SceneObject : EngineObject
{
    readonly List<Component> components = [];
    bool isActive;
    int layer;

    /// <summary>Creates an object in the scene of its parent, or in the active scene if it has none.</summary>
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

    /// <summary>Layer from 0 to 31, see <see cref="Layers"/>.</summary>
    public int Layer
    {
        get => layer;
        set => layer = value is >= 0 and < 32 ? value
            : throw new ArgumentOutOfRangeException(nameof(value), value, "Layers run from 0 to 31.");
    }

    public Transform Transform { get; }

    public Scene Scene { get; internal set; }

    public IReadOnlyList<Component> Components => components;

    /// <summary>The object's own setting. The object is only active if its parents are too, see <see cref="IsActiveInTree"/>.</summary>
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

    /// <summary>Returns the first component of this type, or null. The type may be an interface.</summary>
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

    /// <summary>Returns the component of this object or of the nearest parent that has one.</summary>
    public T? GetInParents<T>() where T : class
    {
        for (var at = Transform; at != null; at = at.Parent)
            if (at.Object.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>Returns the component of this object or of the first descendant that has one, depth first.</summary>
    public T? GetInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !IsActiveInTree)
            return null;
        if (Get<T>() is { } own)
            return own;
        // Goes by index here and below, because an enumerator would be allocated for each object.
        for (var i = 0; i < Transform.Children.Count; i++)
            if (Transform.Children[i].Object.GetInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    /// <summary>Adds all components of this type on the object and its descendants, depth first.</summary>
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
        // Goes by index, because the methods called may add components or children.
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
            throw new InvalidOperationException($"'{Name}' is destroyed and can't get a {component.GetType().Name}.");
        component.Object = this;
        components.Add(component);
        component.RefreshRunning();
        return component;
    }
}
