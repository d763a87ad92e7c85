namespace Veyra.Base.Framework;

/// <summary>
/// Calls all managers in the order of their priority, before any other behaviour. Managers that register or leave while they are being
/// called are added or removed after the next update.
/// </summary>
[RunOrder(int.MinValue)]
public sealed class ManagerCenter : MonoSingleton<ManagerCenter>
{
    /// <summary>Whether managers draw their debug lines into the world.</summary>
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

    /// <summary>Returns the first registered manager of the type, or null.</summary>
    public static T? Query<T>() where T : class, IManager => p_instance.Alive()?.managers.OfType<T>().FirstOrDefault();

    /// <summary>Called by the platform when the window gains or loses focus.</summary>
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

    /// <summary>Inserts the manager after those of the same priority.</summary>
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

    /// <summary>Calls all managers in reverse order. Managers may be removed during the calls.</summary>
    void ForEachDescending(Action<IManager> call)
    {
        for (var i = managers.Count - 1; i >= 0; i = Math.Min(i, managers.Count) - 1)
            Faults.Guard(managers[i], call);
    }
}
