/*
 * Films from a helper object on the driver's head and hides the Player layer meanwhile. OnInit
 * loads the settings and adds the component that turns the view, and SwitchTarget hangs the helper
 * on the head and places the camera there. The input for changing the vehicle view leads back to
 * the outside mode, and is heard only while this mode is on.
 */
using Engine;
using Veyra.Framework.Manager;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Through the driver's eyes.
public sealed class FirstPersonVehicleMode : CameraModeBase
{
    FirstPersonVehicleCameraConfig _config = new();
    Transform? _dummyCameraTarget;

    public FirstPersonVehicleMode(CameraKit cameraKit) : base(cameraKit) => _subscribers.AddInput(InputEventId.SwitchVehicleCameraMode, SwitchVehicleCameraMode);

    public override async Task OnInit()
    {
        _config = await CameraManager.LoadConfig<FirstPersonVehicleCameraConfig>("FirstPersonVehicleCameraConfig");
        _cameraComps.Add(new CameraFollowTargetComp(_cameraKit, _config.cameraFollowTargetConfig));
    }

    public override void OnEnable()
    {
        base.OnEnable();
        _cameraKit.IsInFirstPersonView = true;
        _cameraKit.ToggleCameraCullingMask(Layers.Mask("Player"), false);
    }

    public override void OnDisable()
    {
        base.OnDisable();
        // Layers are shown again only if the first-person view is still marked as on.
        if (!_cameraKit.IsInFirstPersonView)
            return;
        _cameraKit.IsInFirstPersonView = false;
        _cameraKit.ToggleCameraCullingMask(Layers.Mask("Player"), true);
    }

    /// Always the driver's head, which nods with the ride.
    public override void SwitchTarget(Transform target, bool needTransition)
    {
        if (PlayerManager.Controller.Alive()?.AnimationComp.LayerPlayer.Bone("Head") is not { } head)
            return;
        // The helper is kept between switches and made anew only after it was destroyed.
        _dummyCameraTarget = _dummyCameraTarget.Alive() ?? new SceneObject("DummyCameraTarget", head).Transform;
        // It starts out facing as the player does, whatever the head's pose, and as the head's
        // child it then moves along.
        _dummyCameraTarget.Rotation = PlayerManager.PlayerTransform!.Rotation;
        _cameraKit.SwitchTarget(_dummyCameraTarget, new CameraPlacement(_cameraKit.CameraTrans.WorldAngles.X, _config.relativePosToHead, _config.armLength), null);
    }

    static void SwitchVehicleCameraMode()
    {
        CameraManager.SwitchCameraMode(CameraMode.Vehicle);
        // Without a vehicle just the mode changes.
        if (FilmedPlayer.Vehicle is { } vehicle)
            CameraManager.SwitchTarget(vehicle.Transform, false, false);
    }
}
