using Engine.Cameras;

namespace Veyra.World.Cameras;

/// <summary>
/// Base of all camera modes. Most modes move the shared camera. Others have a virtual camera of their own, so that the picture blends over.
/// </summary>
public abstract class CameraModeBase : EventListener
{
    protected readonly CameraKit cameraKit;
    protected readonly List<CameraCompBase> cameraComps = [];
    protected readonly VirtualCamera? modeVirtualCamera;

    protected CameraModeBase(CameraKit cameraKit, bool isCreateVirtualCamera = false)
    {
        this.cameraKit = cameraKit;
        IsListening = false;
        if (isCreateVirtualCamera)
            modeVirtualCamera = new SceneObject(GetType().Name + "Camera", cameraKit.Root, active: false).Add<VirtualCamera>();
        if (modeVirtualCamera is { } camera)
            camera.Priority = 10;
    }

    /// <summary>Loads the settings.</summary>
    public virtual Task OnInit() => Task.CompletedTask;

    public virtual void OnEnable()
    {
        if (modeVirtualCamera is { } camera)
            camera.Object.IsActive = true;
        IsListening = true;
        foreach (var comp in cameraComps)
            comp.OnEnable();
    }

    /// <summary>Called when the mode ends. May also be called if the mode was never active.</summary>
    public virtual void OnDisable()
    {
        if (modeVirtualCamera is { } camera)
            camera.Object.IsActive = false;
        IsListening = false;
        foreach (var comp in cameraComps)
            comp.OnDisable();
    }

    public virtual void OnUpdate()
    {
        foreach (var comp in cameraComps)
            comp.OnUpdate();
    }

    public virtual void OnFixedUpdate()
    {
        foreach (var comp in cameraComps)
            comp.OnFixedUpdate();
    }

    public virtual void OnLateUpdate()
    {
        foreach (var comp in cameraComps)
            comp.OnLateUpdate();
    }

    /// <summary>Sets the target. Modes without a target ignore it.</summary>
    public virtual void SwitchTarget(Transform target, bool needTransition) { }

    public T? GetComp<T>() where T : CameraCompBase
    {
        foreach (var comp in cameraComps)
            if (comp is T found)
                return found;
        return null;
    }
}
