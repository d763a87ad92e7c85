using Engine;
using Engine.Cameras;

namespace Veyra.Gameplay.Modules.BigWorld;

/// One way of seeing the world. Most modes steer the rig's camera; a mode that films from elsewhere has one of its own,
/// so that the picture blends over.
public abstract class CameraModeBase
{
    protected readonly CameraKit _cameraKit;
    protected readonly List<CameraCompBase> _cameraComps = [];
    protected readonly Subscribers _subscribers = new();
    protected readonly VirtualCamera? _modeVirtualCamera;

    protected CameraModeBase(CameraKit cameraKit, bool isCreateVirtualCamera = false)
    {
        _cameraKit = cameraKit;
        if (isCreateVirtualCamera)
            _modeVirtualCamera = new SceneObject(GetType().Name + "Camera", cameraKit.Root, active: false).Add<VirtualCamera>();
        if (_modeVirtualCamera is { } camera)
            camera.Priority = 10;
    }

    /// Loads what designers set.
    public virtual Task OnInit() => Task.CompletedTask;

    public virtual void OnEnable()
    {
        if (_modeVirtualCamera is { } camera)
            camera.Object.IsActive = true;
        _subscribers.IsOn = true;
        foreach (var comp in _cameraComps)
            comp.OnEnable();
    }

    /// Also called for a mode that was never on.
    public virtual void OnDisable()
    {
        if (_modeVirtualCamera is { } camera)
            camera.Object.IsActive = false;
        _subscribers.IsOn = false;
        foreach (var comp in _cameraComps)
            comp.OnDisable();
    }

    public virtual void OnUpdate()
    {
        foreach (var comp in _cameraComps)
            comp.OnUpdate();
    }

    public virtual void OnFixedUpdate()
    {
        foreach (var comp in _cameraComps)
            comp.OnFixedUpdate();
    }

    public virtual void OnLateUpdate()
    {
        foreach (var comp in _cameraComps)
            comp.OnLateUpdate();
    }

    /// Modes that follow nobody take no notice.
    public virtual void SwitchTarget(Transform target, bool needTransition) { }

    public T? GetComp<T>() where T : CameraCompBase
    {
        foreach (var comp in _cameraComps)
            if (comp is T found)
                return found;
        return null;
    }
}
