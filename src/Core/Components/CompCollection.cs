using System.Collections;
using Engine;
using Veyra.Framework.Lib;
using Veyra.MLogRuntime;

namespace Veyra.Gameplay.Lib;

/// The components of one owner, at most one for each line of inheritance, and the ticks of those that are enabled.
public sealed class CompCollection : IEnumerable<IComp>, IReference
{
    const double LevelCheckGap = 0.6;

    static int m_nGlobalIndex;

    readonly List<IComp> _comps = new(8);
    readonly Dictionary<Type, IComp> _cachedGetComps = new(5);
    readonly TickList<IUpdate> _updateList = new();
    readonly TickList<IUpdateByRate> _updateByRateList = new();
    readonly TickList<ILateUpdate> _lateUpdateList = new();
    readonly TickList<IFixedUpdate> _fixedUpdateList = new();
    readonly TickList<IFixedUpdateByRate> _fixedUpdateByRateList = new();
    readonly TickList<ILateFixedUpdate> _lateFixedUpdateList = new();

    /// Staggers the by-rate ticks of equally far owners over different frames.
    readonly int m_nLocalIndex = ++m_nGlobalIndex;
    int m_nUpdateFrame = 1;
    double m_fFixedUpdateRateTime;
    double m_fLastLevelCheckTime;

    public int Count => _comps.Count;

    public IComp this[int index] => _comps[index];

    public static CompCollection Create() => ReferencePool.Get<CompCollection>();

    /// Refused when it holds one of the same class, of a base or of a derived one.
    public bool Add(IComp comp)
    {
        if (Contains(comp))
        {
            MLog.Error?.Log(LogModule.Gameplay + "CompCollection Add: The component <" + (object)comp
                + "> has already been included, or a subclass or superclass of the component has been included.");
            return false;
        }
        _comps.Add(comp);
        return true;
    }

    public bool Remove(IComp comp)
    {
        foreach (var (type, found) in _cachedGetComps)
            if (found == comp)
                _cachedGetComps.Remove(type);
        UnregisterUpdate(comp);
        return _comps.Remove(comp);
    }

    public bool Contains(IComp comp) => Contains(comp.GetType());

    /// Also when only a base or a derived class of T is there.
    public bool Contains<T>() => Contains(typeof(T));

    /// The first component that is a T.
    public T? Get<T>() where T : class
    {
        if (_cachedGetComps.TryGetValue(typeof(T), out var known))
            return known as T;
        foreach (var comp in _comps)
            if (comp is T found)
            {
                _cachedGetComps[typeof(T)] = comp;
                return found;
            }
        return null;
    }

    public void RegisterUpdate(IComp comp)
    {
        _updateList.Add(comp);
        _lateUpdateList.Add(comp);
        _fixedUpdateList.Add(comp);
        _lateFixedUpdateList.Add(comp);
        _updateByRateList.Add(comp);
        _fixedUpdateByRateList.Add(comp);
    }

    public void UnregisterUpdate(IComp comp)
    {
        _updateList.Remove(comp);
        _lateUpdateList.Remove(comp);
        _fixedUpdateList.Remove(comp);
        _lateFixedUpdateList.Remove(comp);
        _updateByRateList.Remove(comp);
        _fixedUpdateByRateList.Remove(comp);
    }

    /// The per-frame entry of networked entities; others call UpdateComps and have no by-rate ticks.
    public void Updates(float deltaTime)
    {
        CheckUpdateLevel();
        UpdateComps(deltaTime);
        UpdateByRateComps(deltaTime);
    }

    public void FixedUpdates()
    {
        FixedUpdateComps();
        FixedUpdateByRateComps();
    }

    public void UpdateComps(float deltaTime) => _updateList.Run(deltaTime, static (comp, dt) => comp.OnUpdate(dt));

    public void FixedUpdateComps() => _fixedUpdateList.Run(0, static (comp, _) => comp.OnFixedUpdate());

    public void LateUpdateComps() => _lateUpdateList.Run(0, static (comp, _) => comp.OnLateUpdate());

    public void LateFixedUpdateComps() => _lateFixedUpdateList.Run(0, static (comp, _) => comp.OnLateFixedUpdate());

    public void UpdateByRateComps(float deltaTime)
    {
        if (Time.Frame % m_nUpdateFrame == m_nLocalIndex % m_nUpdateFrame)
            _updateByRateList.Run(deltaTime, static (comp, dt) => comp.OnUpdateByRate(dt));
    }

    public void FixedUpdateByRateComps()
    {
        if (m_nUpdateFrame > 1)
        {
            if (Time.Now - m_fFixedUpdateRateTime <= Time.StepLength * m_nUpdateFrame)
                return;
            m_fFixedUpdateRateTime = Time.Now;
        }
        _fixedUpdateByRateList.Run(0, static (comp, _) => comp.OnFixedUpdateByRate());
    }

    /// Disposes the components from the last to the first. One that was only half made doesn't keep the others.
    public void Dispose()
    {
        for (var i = _comps.Count - 1; i >= 0; i--)
            try
            {
                _comps[i].Dispose();
            }
            catch (Exception fault)
            {
                MLog.Exception(fault, _comps[i].GetType().Name);
            }
        Clear();
    }

    public void Clear()
    {
        _cachedGetComps.Clear();
        _comps.Clear();
        _updateList.Clear();
        _updateByRateList.Clear();
        _lateUpdateList.Clear();
        _fixedUpdateList.Clear();
        _fixedUpdateByRateList.Clear();
        _lateFixedUpdateList.Clear();
    }

    public IEnumerator<IComp> GetEnumerator() => _comps.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    bool Contains(Type type)
    {
        foreach (var comp in _comps)
            if (type.IsInstanceOfType(comp) || comp.GetType().IsAssignableFrom(type))
                return true;
        return false;
    }

    void CheckUpdateLevel()
    {
        if (Time.UnscaledNow - m_fLastLevelCheckTime <= LevelCheckGap)
            return;
        m_fLastLevelCheckTime = Time.UnscaledNow;
        m_nUpdateFrame = 1 + (_comps.Count > 0 && _comps[0].Owner?.DistanceLevel is 1 or 2 ? _comps[0].Owner!.DistanceLevel : 0);
    }
}
