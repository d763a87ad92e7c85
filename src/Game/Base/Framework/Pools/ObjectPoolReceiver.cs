namespace Veyra.Base.Framework;

/// On every pooled object: where it came from, whether it lies in its pool, and who wants to know.
public sealed class ObjectPoolReceiver : Component
{
    List<IObjectPoolAware>? awareComponents;

    /// The address of its template, which names its pool.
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
