namespace Veyra.Base.Framework;

/// Drives all managers in the order of their priority, first of all behaviours in each pass. Who registers or leaves
/// during a pass does so when the next per-frame pass has ended.
[RunOrder(int.MinValue)]
public sealed class ManagerCenter : MonoSingleton<ManagerCenter>
{
    /// Each manager shows by lines in the world what it thinks.
    public bool drawGizmos;

    readonly List<IManager> managers = [];
    readonly List<IManager> pendingManagers = [];
    readonly List<IManager> deadManagers = [];
    bool isUpdating;

    public int Count => managers.Count;

    public static void Register(IManager mgr)
    {
        var center = CreateInstance();
        if (center.isUpdating)
            center.pendingManagers.Add(mgr);
        else
            center.Insert(mgr);
    }

    public static void Unregister(IManager mgr)
    {
        if (p_instance.Alive() is not { } center)
            return;
        if (center.isUpdating)
            center.deadManagers.Add(mgr);
        else
            center.managers.Remove(mgr);
    }

    /// The first registered manager that is a T.
    public static T? Query<T>() where T : class, IManager => p_instance.Alive()?.managers.OfType<T>().FirstOrDefault();

    /// The platform tells when the window gains or loses the player.
    public void ApplicationFocus(bool focus) => ForEachDescending(manager => manager.ApplicationFocus(focus));

    public void ApplicationPause(bool pause) => ForEachDescending(manager => manager.ApplicationPause(pause));

    public void DrawGizmos()
    {
        if (drawGizmos)
            ForEachDescending(static manager => manager.DrawGizmos());
    }

    protected override void Update()
    {
        ForEach(static manager => manager.Tick(Time.Delta));

        foreach (var manager in pendingManagers)
            Insert(manager);
        pendingManagers.Clear();
        foreach (var manager in deadManagers)
            managers.Remove(manager);
        deadManagers.Clear();
    }

    protected override void LateUpdate()
    {
        ForEach(static manager => manager.LateTick());
        DrawGizmos();
    }

    protected override void FixedUpdate()
    {
        ForEach(static manager => manager.FixedTick());
        ForEach(static manager => manager.LateFixedTick());
    }

    protected override void OnDestroy() => ForEachDescending(static manager => manager.Shutdown());

    /// Behind those of the same priority.
    void Insert(IManager mgr)
    {
        var at = 0;
        while (at < managers.Count && managers[at].Priority <= mgr.Priority)
            at++;
        managers.Insert(at, mgr);
    }

    void ForEach(Action<IManager> call)
    {
        isUpdating = true;
        for (var i = 0; i < managers.Count; i++)
            Faults.Guard(managers[i], call);
        isUpdating = false;
    }

    /// A manager may end others while it is called.
    void ForEachDescending(Action<IManager> call)
    {
        for (var i = managers.Count - 1; i >= 0; i = Math.Min(i, managers.Count) - 1)
            Faults.Guard(managers[i], call);
    }
}
