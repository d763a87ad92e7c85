namespace Veyra.Base.Framework;

/// <summary>A component that is notified when its object leaves a pool and when it returns.</summary>
public interface IObjectPoolAware
{
    void OnSpawned();

    void OnDespawned();
}
