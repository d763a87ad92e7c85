namespace Veyra.World.Cameras;

/// One job on the rig, done in each frame while its mode is on.
public abstract class CameraCompBase : EventListener
{
    protected readonly CameraKit cameraKit;

    protected CameraCompBase(CameraKit cameraKit)
    {
        this.cameraKit = cameraKit;
        IsListening = false;
    }

    public virtual void OnEnable() => IsListening = true;

    public virtual void OnDisable() => IsListening = false;

    public virtual void OnUpdate() { }

    public virtual void OnFixedUpdate() { }

    public virtual void OnLateUpdate() { }
}
