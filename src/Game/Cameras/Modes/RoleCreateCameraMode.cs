/*
 * Moves the camera between four configured shots. Two are cut to when an event comes, while body
 * and head are tweened to through SwitchCameraLens. Both ways end in Show, which moves place,
 * angle and lens together.
 */
using Engine;
using Veyra.Framework.Manager;

namespace Veyra.Gameplay.Modules.BigWorld;

/// The fixed shots in which a role is made.
public sealed class RoleCreateCameraMode : CameraModeBase
{
    static readonly TweenParam atOnce = new() { duration = 0 };

    RoleCreateCameraConfig _config = new();
    RoleEditCameraLens _currentCameraLens = RoleEditCameraLens.OnBody;

    public RoleCreateCameraMode(CameraKit cameraKit) : base(cameraKit)
    {
        // The lambdas read _config only when the event comes, so they use the loaded shots
        // although they are added before OnInit.
        _subscribers.Add(EventId.SwitchToTakePhotoLens, () => Show(_config.takePhoto, atOnce));
        _subscribers.Add(EventId.SwitchToSecurityCheckLens, () => Show(_config.securityCheck, atOnce));
    }

    public override async Task OnInit() => _config = await CameraManager.LoadConfig<RoleCreateCameraConfig>("RoleCreateCameraConfig");

    public void SwitchCameraLens(RoleEditCameraLens lens)
    {
        if (lens == _currentCameraLens)
            return;
        _currentCameraLens = lens;
        Show(lens == RoleEditCameraLens.OnBody ? _config.onBody : _config.onHead, _config.switchLensTweenParam);
    }

    void Show(CameraShot shot, TweenParam tween) => _cameraKit.TweenCamera(shot.position, Angles.ToRotation(shot.angles), shot.fov, tween);
}
