namespace Veyra.Base.Framework;

/// <summary>Marks a pooled object. Stores its pool and notifies its components when it leaves the pool or returns.</summary>
public sealed class ObjectPoolReceiver : Component
{
    List<IObjectPoolAware>? awareComponents;

    /// <summary>Address of the object's template. It identifies the pool.</summary>
    public string resPath = "";

    public bool IsInPool { get; private set; }

    public void OnSpawned()
    {
        IsInPool = false;
        foreach (var component in Aware())
            component.OnSpawned();
    }

    public void OnDespawned()
    {
        IsInPool = true;
        foreach (var component in Aware())
            component.OnDespawned();
    }

    List<IObjectPoolAware> Aware()
    {
        if (awareComponents == null)
            Object.GetAllInChildren(awareComponents = [], includeInactive: true);
        awareComponents.RemoveAll(static component => component is EngineObject { IsDestroyed: true });
        return awareComponents;
    }
}
