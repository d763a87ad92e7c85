/*
 * Turns on one virtual camera below the kit's root while the mode is enabled.
 * CameraManager.SwitchCameraName must be set before OnEnable, the only place that looks it up.
 * OnDisable turns the same object off, even if the name has changed since.
 */
using Engine.Cameras;

namespace Veyra.World.Cameras;

/// <summary>Shows the virtual camera that <see cref="CameraManager.SwitchCameraName"/> names.</summary>
public sealed class SwitchCameraMode(CameraKit cameraKit) : CameraModeBase(cameraKit)
{
    SceneObject? shown;

    public override void OnEnable()
    {
        base.OnEnable();
        shown = CameraManager.SwitchCameraName is { } name ? cameraKit.Root.Find(name)?.Object : null;
        if (shown != null)
            shown.IsActive = true;
    }

    public override void OnDisable()
    {
        base.OnDisable();
        if (shown != null)
            shown.IsActive = false;
        shown = null;
    }

    public void SetFollowAndLookAt(Transform? follow, Transform? lookAt)
    {
        // Does nothing if no object was found, or if it has no VirtualCamera.
        if (shown.Alive()?.Get<VirtualCamera>() is { } camera)
        {
            camera.Follow = follow;
            camera.LookAt = lookAt;
        }
    }
}
