/*
 * Puts the camera at a configured pivot on the target and hides the configured layers while the
 * mode is active. OnInit loads the settings first, because both components are built from them.
 * OnEnable and OnDisable form a pair around IsInFirstPersonView, which lives in the shared kit.
 */
namespace Veyra.World.Cameras;

/// <summary>Shows the view from the player's eyes.</summary>
public sealed class FirstPersonMode(CameraKit cameraKit) : CameraModeBase(cameraKit)
{
    FirstPersonCameraConfig config = new();

    public override async Task OnInit()
    {
        config = await CameraManager.LoadConfig<FirstPersonCameraConfig>("FirstPersonCameraConfig");
        cameraComps.Add(new CameraBreathComp(cameraKit, config.cameraBreathConfig));
        cameraComps.Add(new CameraFollowTargetComp(cameraKit, config.CameraFollowTargetConfig));
    }

    public override void OnEnable()
    {
        base.OnEnable();
        cameraKit.OriginalFov = config.fov;
        cameraKit.IsInFirstPersonView = true;
        cameraKit.ToggleCameraCullingMask(Layers.Mask(config.cullingMask), false);
    }

    public override void OnDisable()
    {
        base.OnDisable();
        // Only a view that was switched on is undone, so a second call doesn't toggle the layers
        // again.
        if (!cameraKit.IsInFirstPersonView)
            return;
        cameraKit.IsInFirstPersonView = false;
        cameraKit.ToggleCameraCullingMask(Layers.Mask(config.cullingMask), true);
    }

    public override void SwitchTarget(Transform target, bool needTransition)
    {
        var placement = new CameraPlacement(config.verticalAngleAfterSwitch, config.pivotLocalPosition, config.armLength)
            { HorizontalAngle = 0 };
        // A null tween stands for a switch without transition.
        cameraKit.SwitchTarget(target, placement, needTransition ? config.targetSwitchTweenParam : null);
    }
}
