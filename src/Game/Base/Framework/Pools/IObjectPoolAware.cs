namespace Veyra.Base.Framework;

/// A component that wants to know when its object leaves a pool and when it comes back.
public interface IObjectPoolAware
{
    void OnSpawned();

    void OnDespawned();
}
