/*
 * Moves the camera between fixed shots, which all go through Show. Events bring up the photo and
 * security check shots with a duration of zero, while SwitchCameraLens glides between body and
 * head.
 */
namespace Veyra.World.Cameras;

/// <summary>Shows the fixed views for creating a character.</summary>
public sealed class RoleCreateCameraMode : CameraModeBase
{
    static readonly TweenParam atOnce = new() { duration = 0 };

    RoleCreateCameraConfig config = new();
    RoleEditCameraLens currentCameraLens = RoleEditCameraLens.OnBody;

    public RoleCreateCameraMode(CameraKit cameraKit) : base(cameraKit)
    {
        // The lambdas read config when an event arrives, so they use the settings that OnInit
        // loads after this constructor.
        Listen(CameraEvents.SwitchToTakePhotoLens, () => Show(config.takePhoto, atOnce));
        Listen(CameraEvents.SwitchToSecurityCheckLens, () => Show(config.securityCheck, atOnce));
    }

    public override async Task OnInit() => config = await CameraManager.LoadConfig<RoleCreateCameraConfig>("RoleCreateCameraConfig");

    public void SwitchCameraLens(RoleEditCameraLens lens)
    {
        if (lens == currentCameraLens)
            return;
        currentCameraLens = lens;
        Show(lens == RoleEditCameraLens.OnBody ? config.onBody : config.onHead, config.switchLensTweenParam);
    }

    void Show(CameraShot shot, TweenParam tween) => cameraKit.TweenCamera(shot.position, Angles.ToRotation(shot.angles), shot.fov, tween);
}
