/*
 * Runs the on-foot view: OnInit loads the settings and builds the components from them, OnEnable
 * gives the kit its lens, pivot and pitch limits, and SwitchTarget places the camera behind a new
 * target. Coming from a vehicle, it may also choose a new yaw. An event steps through three
 * distances, and the chosen one outlasts a disable.
 */
using Engine;
using Engine.Physics;
using Veyra.Framework.Manager;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Behind the player on foot, as long as his own view isn't in use.
public sealed class ThirdPersonMode : CameraModeBase
{
    ThirdPersonCameraConfig _config = new();
    CameraDistanceMode _currentCameraDistanceMode = CameraDistanceMode.Middle;

    public ThirdPersonMode(CameraKit cameraKit) : base(cameraKit) => _subscribers.Add<object?>(EventId.SwitchCameraDistance, _ => OnSwitchCameraDistance());

    CameraDistance Middle => _config.At(CameraDistanceMode.Middle);

    public override async Task OnInit()
    {
        _config = await CameraManager.LoadConfig<ThirdPersonCameraConfig>("ThirdPersonCameraConfig");
        _cameraComps.Add(new CameraFollowTargetComp(_cameraKit, _config.cameraFollowTargetConfig));
        _cameraComps.Add(new CameraShakerComp(_cameraKit));
        _cameraComps.Add(new CameraShootingComp(_cameraKit, _config.cameraShootingConfig));
        _cameraComps.Add(new CameraVibrateComp(_cameraKit, _config.cameraVibrateConfig));
        _cameraComps.Add(new CameraOcclusionDetectionComp(_cameraKit, _config.cameraOcclusionDetectionsConfig));
    }

    public override void OnEnable()
    {
        base.OnEnable();
        _cameraKit.Camera.FieldOfView = _cameraKit.OriginalFov = _config.At(_currentCameraDistanceMode).fov;
        _cameraKit.OriginalPivotPosition = Middle.pivotLocalPosition;
        (_cameraKit.MinVerticalAngle, _cameraKit.MaxVerticalAngle) = (_config.minVerticalAngle, _config.maxVerticalAngle);
    }

    /// <summary>
    /// If GetComp finds no shaker, nothing happens and onComplete isn't called.
    /// </summary>
    public void ShakeCamera(CameraShakerConfig config, Action? onComplete) => GetComp<CameraShakerComp>()?.Shake(config, onComplete);

    public override void SwitchTarget(Transform target, bool needTransition)
    {
        var placement = new CameraPlacement(_config.verticalAngleAfterSwitch, Middle.pivotLocalPosition, Middle.armLength) { InScreenSpace = true };
        if (needTransition && CameraManager.LastMode == CameraMode.Vehicle && PlayerManager.PlayerTransform is { } player)
        {
            // VehicleMode had the vehicle's cover excluded. Null is sent only at the end of the
            // switch, so the cover stays excluded while the camera is on its way.
            _cameraKit.OnSwitchTargetEnd = static () => EventManager.SendEvent<BoxCollider?>(EventId.SetExclusionCollider, null);
            placement = placement with { HorizontalAngle = AngleBeside(player) };
        }
        _cameraKit.SwitchTarget(target, placement, needTransition ? _config.switchTweenParam : null);
    }

    /// He got out on one side of the vehicle; the camera must not end up on the other. Null when it is right as it is.
    float? AngleBeside(Transform player)
    {
        // A negative share along the vehicle's right means left: with right at (1, 0, 0), a player
        // one metre towards negative X gives -1. Without a vehicle he counts as being on the left.
        var isLeft = FilmedPlayer.Vehicle is not { } vehicle || Vector3.Dot(player.Position - vehicle.Transform.Position, vehicle.Transform.Right) < 0;
        var forward = _cameraKit.CameraTrans.Forward;
        // The comparison with 0 is made before the ==. The angle stays when he is on the left and
        // the camera looks towards his right, or when he is on the right and it doesn't.
        if (isLeft == Vector3.Dot(forward, player.Right) > 0)
            return null;
        var angle = _config.horizontalAngleAfterSwitchFromVehicle;
        // With a configured angle of 30, a camera that looks his way gets 30, and one that looks
        // against him gets 150.
        return Vector3.Dot(forward, player.Forward) < 0 ? 180 - angle : angle;
    }

    void OnSwitchCameraDistance()
    {
        // Without a live target the step isn't taken, so the stored distance doesn't run ahead of
        // the picture.
        if (_cameraKit.CurrTarget.Alive() is null)
            return;
        _currentCameraDistanceMode = _currentCameraDistanceMode switch
        {
            CameraDistanceMode.Middle => CameraDistanceMode.Far,
            CameraDistanceMode.Far => CameraDistanceMode.Near,
            _ => CameraDistanceMode.Middle,
        };
        var distance = _config.At(_currentCameraDistanceMode);
        _cameraKit.SwitchCameraDistanceMode(distance.pivotLocalPosition, distance.armLength, distance.fov, _config.distanceSwitchTweenParam);
    }
}
