namespace Veyra.Base.Framework;

/// <summary>Base class of managers. Their services are static members that use the single instance.</summary>
public abstract class BaseManager<T> : EventListener, IManager where T : BaseManager<T>, new()
{
    protected static T? p_instance;

    public static bool IsInstanced => p_instance is { IsAlive: true };

    public string ManagerName { get; private set; } = "";

    public virtual int Priority => ManagerPriority.Default;

    /// <summary>Whether the instance can still be used.</summary>
    private protected virtual bool IsAlive => true;

    /// <summary>
    /// Creates the instance and returns it once it is initialised. Returns null if there already is one. The manager is ticked from the
    /// next frame on, even if its initialisation still runs.
    /// </summary>
    public static async Task<T?> CreateInstance()
    {
        if (IsInstanced)
            return null;
        p_instance = new T();
        ManagerCenter.Register(p_instance);
        p_instance.ManagerName = typeof(T).Name;
        await ((IManager)p_instance).Init();
        return p_instance;
    }

    protected virtual Task OnInit() => Task.CompletedTask;

    protected virtual void OnShutdown() { }

    protected virtual void OnUpdate(float deltaTime) { }

    protected virtual void OnLateUpdate() { }

    protected virtual void OnFixedUpdate() { }

    protected virtual void OnLateFixedUpdate() { }

    protected virtual void OnDrawGizmos() { }

    protected virtual void OnDrawScene() { }

    protected virtual void OnApplicationFocus(bool focus) { }

    protected virtual void OnApplicationPause(bool pause) { }

    Task IManager.Init() => OnInit();

    void IManager.Shutdown()
    {
        try
        {
            OnShutdown();
        }
        finally
        {
            StopListening();
            ManagerCenter.Unregister(this);
            p_instance = null;
        }
    }

    void IManager.Tick(float deltaTime) => OnUpdate(deltaTime);

    void IManager.LateTick() => OnLateUpdate();

    void IManager.FixedTick() => OnFixedUpdate();

    void IManager.LateFixedTick() => OnLateFixedUpdate();

    void IManager.DrawGizmos() => OnDrawGizmos();

    void IManager.DrawScene() => OnDrawScene();

    void IManager.ApplicationFocus(bool focus) => OnApplicationFocus(focus);

    void IManager.ApplicationPause(bool pause) => OnApplicationPause(pause);
}
