namespace Veyra.World.Cameras;

/// <summary>Base of components that move the camera while their mode is active.</summary>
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
