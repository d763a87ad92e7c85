/*
 * Shows the world from the target's own place and hides the configured layers meanwhile. OnInit
 * must have finished before OnEnable, since it loads the settings and builds the components from
 * them. SwitchTarget places the camera, with a tween only if a transition is wanted.
 */
using Engine;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Through the player's eyes.
public sealed class FirstPersonMode(CameraKit cameraKit) : CameraModeBase(cameraKit)
{
    FirstPersonCameraConfig _config = new();

    public override async Task OnInit()
    {
        _config = await CameraManager.LoadConfig<FirstPersonCameraConfig>("FirstPersonCameraConfig");
        _cameraComps.Add(new CameraBreathComp(_cameraKit, _config.cameraBreathConfig));
        _cameraComps.Add(new CameraFollowTargetComp(_cameraKit, _config.CameraFollowTargetConfig));
    }

    public override void OnEnable()
    {
        base.OnEnable();
        (_cameraKit.OriginalFov, _cameraKit.IsInFirstPersonView) = (_config.fov, true);
        _cameraKit.ToggleCameraCullingMask(Layers.Mask(_config.cullingMask), false);
    }

    public override void OnDisable()
    {
        base.OnDisable();
        // The shared flag tells whether there is something to undo; a mode that was never on must
        // not touch the layers.
        if (!_cameraKit.IsInFirstPersonView)
            return;
        _cameraKit.IsInFirstPersonView = false;
        _cameraKit.ToggleCameraCullingMask(Layers.Mask(_config.cullingMask), true);
    }

    public override void SwitchTarget(Transform target, bool needTransition)
    {
        var placement = new CameraPlacement(_config.verticalAngleAfterSwitch, _config.pivotLocalPosition, _config.armLength) { HorizontalAngle = 0 };
        _cameraKit.SwitchTarget(target, placement, needTransition ? _config.targetSwitchTweenParam : null);
    }
}
