namespace Veyra.Gameplay.Modules.BigWorld;

/// One job on the rig, done in each frame while its mode is on.
public abstract class CameraCompBase(CameraKit cameraKit)
{
    protected readonly CameraKit _cameraKit = cameraKit;
    protected readonly Subscribers _subscribers = new();

    public virtual void OnEnable() => _subscribers.IsOn = true;

    public virtual void OnDisable() => _subscribers.IsOn = false;

    public virtual void OnUpdate() { }

    public virtual void OnFixedUpdate() { }

    public virtual void OnLateUpdate() { }
}
