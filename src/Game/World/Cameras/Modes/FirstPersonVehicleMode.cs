/*
 * Attaches a helper transform to the driver's head and makes it the camera's target, so that the
 * view moves with the head. SwitchTarget creates or reuses this helper, while OnEnable and
 * OnDisable hide and show the player's layer. An input event leads back to the outside vehicle
 * view.
 */
namespace Veyra.World.Cameras;

/// <summary>Shows the view from the driver's eyes.</summary>
public sealed class FirstPersonVehicleMode : CameraModeBase
{
    FirstPersonVehicleCameraConfig config = new();
    Transform? dummyCameraTarget;

    public FirstPersonVehicleMode(CameraKit cameraKit) : base(cameraKit) =>
        ListenInput(InputEventId.SwitchVehicleCameraMode, SwitchVehicleCameraMode);

    public override async Task OnInit()
    {
        config = await CameraManager.LoadConfig<FirstPersonVehicleCameraConfig>("FirstPersonVehicleCameraConfig");
        cameraComps.Add(new CameraFollowTargetComp(cameraKit, config.cameraFollowTargetConfig));
    }

    public override void OnEnable()
    {
        base.OnEnable();
        cameraKit.IsInFirstPersonView = true;
        cameraKit.ToggleCameraCullingMask(Layers.Mask("Player"), false);
    }

    public override void OnDisable()
    {
        base.OnDisable();
        if (!cameraKit.IsInFirstPersonView)
            return;
        cameraKit.IsInFirstPersonView = false;
        cameraKit.ToggleCameraCullingMask(Layers.Mask("Player"), true);
    }

    /// <summary>Follows the driver's head, whatever the target is.</summary>
    public override void SwitchTarget(Transform target, bool needTransition)
    {
        if (PlayerManager.Controller.Alive()?.AnimationComp.LayerPlayer.Bone("Head") is not { } head)
            return;
        // The helper is reused while it is alive; a new one is made on the first switch or after
        // the old one was destroyed.
        dummyCameraTarget = dummyCameraTarget.Alive() ?? new SceneObject("DummyCameraTarget", head).Transform;
        // Aligns the helper with the body, since the offset and view shouldn't depend on how the
        // head is tilted at this moment.
        dummyCameraTarget.Rotation = PlayerManager.PlayerTransform!.Rotation;
        cameraKit.SwitchTarget(dummyCameraTarget,
            new CameraPlacement(cameraKit.CameraTrans.WorldAngles.X, config.relativePosToHead, config.armLength), null);
    }

    static void SwitchVehicleCameraMode()
    {
        // The mode changes before the target, because this mode would take the driver's head
        // instead of the vehicle.
        CameraManager.SwitchCameraMode(CameraMode.Vehicle);
        if (FilmedPlayer.Vehicle is { } vehicle)
            CameraManager.SwitchTarget(vehicle.Transform, false, false);
    }
}
