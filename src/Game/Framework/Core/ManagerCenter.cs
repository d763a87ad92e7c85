using Engine;

namespace Veyra.Framework.Core;

/// Drives all managers in the order of their priority, first of all behaviours in each pass. Who registers or leaves
/// during a pass does so when the next per-frame pass has ended.
[RunOrder(int.MinValue)]
public sealed class ManagerCenter : MonoSingleton<ManagerCenter>
{
    /// Each manager shows by lines in the world what it thinks.
    public bool drawGizmos;

    readonly List<IManager> _managers = [];
    readonly List<IManager> _pendingManagers = [];
    readonly List<IManager> _deadManagers = [];
    bool _isUpdating;

    public int Count => _managers.Count;

    public static void Register(IManager mgr)
    {
        var center = CreateInstance();
        if (center._isUpdating)
            center._pendingManagers.Add(mgr);
        else
            center.Insert(mgr);
    }

    public static void Unregister(IManager mgr)
    {
        if (p_instance.Alive() is not { } center)
            return;
        if (center._isUpdating)
            center._deadManagers.Add(mgr);
        else
            center._managers.Remove(mgr);
    }

    /// The first registered manager that is a T.
    public static T? Query<T>() where T : class, IManager => p_instance.Alive()?._managers.OfType<T>().FirstOrDefault();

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

        foreach (var manager in _pendingManagers)
            Insert(manager);
        _pendingManagers.Clear();
        foreach (var manager in _deadManagers)
            _managers.Remove(manager);
        _deadManagers.Clear();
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
        while (at < _managers.Count && _managers[at].Priority <= mgr.Priority)
            at++;
        _managers.Insert(at, mgr);
    }

    void ForEach(Action<IManager> call)
    {
        _isUpdating = true;
        for (var i = 0; i < _managers.Count; i++)
            Faults.Guard(_managers[i], call);
        _isUpdating = false;
    }

    /// A manager may end others while it is called.
    void ForEachDescending(Action<IManager> call)
    {
        for (var i = _managers.Count - 1; i >= 0; i = Math.Min(i, _managers.Count) - 1)
            Faults.Guard(_managers[i], call);
    }
}
