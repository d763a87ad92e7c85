namespace Engine;

/// <summary>Base of all parts of a scene object. A component runs while it is enabled and its object is active in the tree.</summary>
public abstract class Component : EngineObject
{
    bool isEnabled = true;
    bool isAwake;

    public SceneObject Object { get; internal set; } = null!;

    public Transform Transform => Object.Transform;

    public bool IsEnabled
    {
        get => isEnabled;
        set
        {
            if (isEnabled == value)
                return;
            isEnabled = value;
            RefreshRunning();
        }
    }

    public bool IsRunning { get; private set; }

    public T? Get<T>() where T : class => Object.Get<T>();

    /// <summary>Called once, when the object becomes active for the first time. Fields from a template are already set.</summary>
    protected virtual void Awake() { }

    protected virtual void OnEnable() { }

    protected virtual void OnDisable() { }

    /// <summary>Called only if <see cref="Awake"/> was called before.</summary>
    protected virtual void OnDestroy() { }

    internal void RefreshRunning()
    {
        var run = isEnabled && !IsDestroyed && Object is { IsActiveInTree: true };
        if (run && !isAwake)
        {
            isAwake = true;
            Guard(static component => component.Awake(), nameof(Awake));
            run = isEnabled && Object.IsActiveInTree && !IsDestroyed;
        }
        if (run == IsRunning)
            return;
        IsRunning = run;
        if (run)
        {
            StartRunning();
            Guard(static component => component.OnEnable(), nameof(OnEnable));
        }
        else
        {
            StopRunning();
            Guard(static component => component.OnDisable(), nameof(OnDisable));
        }
    }

    private protected virtual void StartRunning() { }

    private protected virtual void StopRunning() { }

    private protected override void OnDestroying()
    {
        IsEnabled = false;
        if (isAwake)
            Guard(static component => component.OnDestroy(), nameof(OnDestroy));
        Object.Remove(this);
    }

    /// <summary>Calls a method and logs an exception, so that it doesn't affect other components.</summary>
    void Guard(Action<Component> hook, string name)
    {
        try
        {
            hook(this);
        }
        catch (Exception exception)
        {
            Log.Exception(exception, $"{GetType().Name}.{name} of '{Object.Name}'");
        }
    }
}
