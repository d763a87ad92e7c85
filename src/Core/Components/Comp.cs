namespace Core;

/// <summary>A component of an entity, such as movement, weapon or input. Create it with its owner's <c>AddComp</c>.</summary>
public abstract class Comp : IComp
{
    protected Comp()
    {
        CompTypeName = GetType().Name;
        OnCreate();
    }

    public string CompTypeName { get; }

    public ICompOwner? Owner { get; private set; }

    public bool IsEnabled { get; private set; }

    public bool IsDisposed { get; private set; }

    public virtual int UpdateOrder => 100;

    void IComp.Initialize(ICompOwner owner)
    {
        IsDisposed = false;
        Owner = owner;
        OnAdd(owner);
    }

    void IComp.Enable()
    {
        if (IsEnabled)
            return;
        Owner?.Comps?.RegisterUpdate(this);
        IsEnabled = true;
        OnEnable();
    }

    void IComp.Disable()
    {
        if (!IsEnabled)
            return;
        Owner?.Comps?.UnregisterUpdate(this);
        IsEnabled = false;
        OnDisable();
    }

    void IComp.Dispose() => TearDown();

    void IReference.Clear() => TearDown();

    /// <summary>Called by the owner when all of its components exist.</summary>
    public virtual void OnAdded() { }

    public virtual void OnRemove() { }

    protected virtual void OnCreate() { }

    protected virtual void OnDispose() { }

    protected virtual void OnEnable() { }

    protected virtual void OnDisable() { }

    protected virtual void OnAdd(ICompOwner owner) { }

    /// <summary>Resets all fields, because the object will be reused.</summary>
    protected abstract void OnClear();

    void TearDown()
    {
        OnDisable();
        OnRemove();
        OnClear();
        Owner = null;
        IsEnabled = false;
        IsDisposed = true;
    }
}
