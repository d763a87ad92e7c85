using System.Collections;
using Core.Logging;

namespace Core;

/// <summary>
/// The components of one owner, and the update lists of those that are enabled. No two components have the same class, or a class and its
/// base class.
/// </summary>
public sealed class CompCollection : IEnumerable<IComp>, IReference
{
    const double LevelCheckGap = 0.6;

    static int lastIndex;

    readonly List<IComp> comps = new(8);
    readonly Dictionary<Type, IComp> cachedGetComps = new(5);
    readonly TickList<IUpdate> updateList = new();
    readonly TickList<IUpdateByRate> updateByRateList = new();
    readonly TickList<ILateUpdate> lateUpdateList = new();
    readonly TickList<IFixedUpdate> fixedUpdateList = new();
    readonly TickList<IFixedUpdateByRate> fixedUpdateByRateList = new();
    readonly TickList<ILateFixedUpdate> lateFixedUpdateList = new();

    /// <summary>Spreads the reduced-rate updates of different owners over different frames.</summary>
    readonly int nLocalIndex = ++lastIndex;
    int nUpdateFrame = 1;
    double fFixedUpdateRateTime;
    double lastLevelCheckTime;

    public int Count => comps.Count;

    public IComp this[int index] => comps[index];

    public static CompCollection Create() => ReferencePool.Get<CompCollection>();

    /// <summary>Adds a component. Returns false if there already is one of the same class, a base class or a derived class.</summary>
    public bool Add(IComp comp)
    {
        if (Contains(comp))
        {
            MLog.Error?.Log(LogModule.Gameplay + "CompCollection Add: The component <" + (object)comp
                + "> has already been included, or a subclass or superclass of the component has been included.");
            return false;
        }
        comps.Add(comp);
        return true;
    }

    public bool Remove(IComp comp)
    {
        foreach (var (type, found) in cachedGetComps)
            if (found == comp)
                cachedGetComps.Remove(type);
        UnregisterUpdate(comp);
        return comps.Remove(comp);
    }

    public bool Contains(IComp comp) => Contains(comp.GetType());

    /// <summary>Returns whether there is a component of type T, of a base class of T or of a derived class.</summary>
    public bool Contains<T>() => Contains(typeof(T));

    /// <summary>Returns the first component of type T, or null.</summary>
    public T? Get<T>() where T : class
    {
        if (cachedGetComps.TryGetValue(typeof(T), out var known))
            return known as T;
        foreach (var comp in comps)
            if (comp is T found)
            {
                cachedGetComps[typeof(T)] = comp;
                return found;
            }
        return null;
    }

    public void RegisterUpdate(IComp comp)
    {
        updateList.Add(comp);
        lateUpdateList.Add(comp);
        fixedUpdateList.Add(comp);
        lateFixedUpdateList.Add(comp);
        updateByRateList.Add(comp);
        fixedUpdateByRateList.Add(comp);
    }

    public void UnregisterUpdate(IComp comp)
    {
        updateList.Remove(comp);
        lateUpdateList.Remove(comp);
        fixedUpdateList.Remove(comp);
        lateFixedUpdateList.Remove(comp);
        updateByRateList.Remove(comp);
        fixedUpdateByRateList.Remove(comp);
    }

    /// <summary>
    /// Updates the components of networked entities, once per frame. Other entities call <see cref="UpdateComps"/> and have no reduced-rate
    /// updates.
    /// </summary>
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

    public void UpdateComps(float deltaTime) => updateList.Run(deltaTime, static (comp, dt) => comp.OnUpdate(dt));

    public void FixedUpdateComps() => fixedUpdateList.Run(0, static (comp, _) => comp.OnFixedUpdate());

    public void LateUpdateComps() => lateUpdateList.Run(0, static (comp, _) => comp.OnLateUpdate());

    public void LateFixedUpdateComps() => lateFixedUpdateList.Run(0, static (comp, _) => comp.OnLateFixedUpdate());

    public void UpdateByRateComps(float deltaTime)
    {
        if (Time.Frame % nUpdateFrame == nLocalIndex % nUpdateFrame)
            updateByRateList.Run(deltaTime, static (comp, dt) => comp.OnUpdateByRate(dt));
    }

    public void FixedUpdateByRateComps()
    {
        if (nUpdateFrame > 1)
        {
            if (Time.Now - fFixedUpdateRateTime <= Time.StepLength * nUpdateFrame)
                return;
            fFixedUpdateRateTime = Time.Now;
        }
        fixedUpdateByRateList.Run(0, static (comp, _) => comp.OnFixedUpdateByRate());
    }

    /// <summary>Disposes the components in reverse order. If one throws, the others are still disposed.</summary>
    public void Dispose()
    {
        for (var i = comps.Count - 1; i >= 0; i--)
            try
            {
                comps[i].Dispose();
            }
            catch (Exception fault)
            {
                MLog.Exception(fault, comps[i].GetType().Name);
            }
        Clear();
    }

    public void Clear()
    {
        cachedGetComps.Clear();
        comps.Clear();
        updateList.Clear();
        updateByRateList.Clear();
        lateUpdateList.Clear();
        fixedUpdateList.Clear();
        fixedUpdateByRateList.Clear();
        lateFixedUpdateList.Clear();
    }

    public IEnumerator<IComp> GetEnumerator() => comps.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    bool Contains(Type type)
    {
        foreach (var comp in comps)
            if (type.IsInstanceOfType(comp) || comp.GetType().IsAssignableFrom(type))
                return true;
        return false;
    }

    void CheckUpdateLevel()
    {
        if (Time.UnscaledNow - lastLevelCheckTime <= LevelCheckGap)
            return;
        lastLevelCheckTime = Time.UnscaledNow;
        nUpdateFrame = 1 + (comps.Count > 0 && comps[0].Owner?.DistanceLevel is 1 or 2 ? comps[0].Owner!.DistanceLevel : 0);
    }
}
