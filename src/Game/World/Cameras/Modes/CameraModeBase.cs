using Engine.Cameras;

namespace Veyra.World.Cameras;

/// One way of seeing the world. Most modes steer the rig's camera; a mode that films from elsewhere has one of its own,
/// so that the picture blends over.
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

    /// Loads what designers set.
    public virtual Task OnInit() => Task.CompletedTask;

    public virtual void OnEnable()
    {
        if (modeVirtualCamera is { } camera)
            camera.Object.IsActive = true;
        IsListening = true;
        foreach (var comp in cameraComps)
            comp.OnEnable();
    }

    /// Also called for a mode that was never on.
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

    /// Modes that follow nobody take no notice.
    public virtual void SwitchTarget(Transform target, bool needTransition) { }

    public T? GetComp<T>() where T : CameraCompBase
    {
        foreach (var comp in cameraComps)
            if (comp is T found)
                return found;
        return null;
    }
}
