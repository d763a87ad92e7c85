/*
 * Follows the player on foot and steps through three distances. OnInit loads the settings and adds
 * the components. OnEnable copies the angle limits, pivot and field of view into the shared
 * CameraKit, and SwitchTarget hands it a placement, which may get a yaw from AngleBeside after a
 * vehicle. The distance key changes the kit's values directly.
 */
using Engine.Physics;

namespace Veyra.World.Cameras;

/// <summary>Follows the player on foot while <see cref="TPSCameraController"/> isn't in use.</summary>
public sealed class ThirdPersonMode : CameraModeBase
{
    ThirdPersonCameraConfig config = new();
    CameraDistanceMode currentCameraDistanceMode = CameraDistanceMode.Middle;

    public ThirdPersonMode(CameraKit cameraKit) : base(cameraKit) =>
        Listen(VehicleKeyEvents.SwitchCameraDistance, OnSwitchCameraDistance);

    CameraDistance Middle => config.At(CameraDistanceMode.Middle);

    public override async Task OnInit()
    {
        config = await CameraManager.LoadConfig<ThirdPersonCameraConfig>("ThirdPersonCameraConfig");
        cameraComps.Add(new CameraFollowTargetComp(cameraKit, config.cameraFollowTargetConfig));
        cameraComps.Add(new CameraShakerComp(cameraKit));
        cameraComps.Add(new CameraShootingComp(cameraKit, config.cameraShootingConfig));
        cameraComps.Add(new CameraVibrateComp(cameraKit, config.cameraVibrateConfig));
        cameraComps.Add(new CameraOcclusionDetectionComp(cameraKit, config.cameraOcclusionDetectionsConfig));
    }

    public override void OnEnable()
    {
        base.OnEnable();
        // OriginalFov is set as well because a tweened switch of target moves the field of view
        // towards it.
        cameraKit.Camera.FieldOfView = cameraKit.OriginalFov = config.At(currentCameraDistanceMode).fov;
        cameraKit.OriginalPivotPosition = Middle.pivotLocalPosition;
        cameraKit.MinVerticalAngle = config.minVerticalAngle;
        cameraKit.MaxVerticalAngle = config.maxVerticalAngle;
    }

    /// <summary>
    /// The parameter hides the field config here. Without a shaker component, neither the shake nor
    /// onComplete happens.
    /// </summary>
    public void ShakeCamera(CameraShakerConfig config, Action? onComplete) => GetComp<CameraShakerComp>()?.Shake(config, onComplete);

    public override void SwitchTarget(Transform target, bool needTransition)
    {
        var placement = new CameraPlacement(config.verticalAngleAfterSwitch, Middle.pivotLocalPosition, Middle.armLength)
            { InScreenSpace = true };
        if (needTransition && CameraManager.LastMode == CameraMode.Vehicle && PlayerManager.PlayerTransform is { } player)
        {
            // Keeps the vehicle's collider, set by VehicleMode, excluded until the glide has
            // ended. The kit calls this once and then clears it.
            cameraKit.OnSwitchTargetEnd = static () => EventManager.SendEvent(CameraEvents.SetExclusionCollider, null);
            placement = placement with { HorizontalAngle = AngleBeside(player) };
        }
        cameraKit.SwitchTarget(target, placement, needTransition ? config.switchTweenParam : null);
    }

    /// <summary>
    /// Returns a yaw that keeps the camera on the player's side of the vehicle after getting out. Null if it is there already.
    /// </summary>
    float? AngleBeside(Transform player)
    {
        // A negative product with the vehicle's right means that the player stands on its left.
        // Without a vehicle, left is assumed.
        var isLeft = FilmedPlayer.Vehicle is not { } vehicle
            || Vector3.Dot(player.Position - vehicle.Transform.Position, vehicle.Transform.Right) < 0;
        var forward = cameraKit.CameraTrans.Forward;
        // The > is evaluated before the ==. A camera that looks towards the player's right stands
        // on the player's left, so equal values mean that it is on the wanted side already.
        if (isLeft == Vector3.Dot(forward, player.Right) > 0)
            return null;
        var angle = config.horizontalAngleAfterSwitchFromVehicle;
        return Vector3.Dot(forward, player.Forward) < 0 ? 180 - angle : angle;
    }

    void OnSwitchCameraDistance()
    {
        // Returns before the mode changes, so the next press with a living target goes on from the
        // same distance.
        if (cameraKit.CurrTarget.Alive() is null)
            return;
        currentCameraDistanceMode = currentCameraDistanceMode switch
        {
            CameraDistanceMode.Middle => CameraDistanceMode.Far,
            CameraDistanceMode.Far => CameraDistanceMode.Near,
            _ => CameraDistanceMode.Middle,
        };
        var distance = config.At(currentCameraDistanceMode);
        // Also ends a switch of target that is still gliding: the kit stops that tween, counts the
        // switch as done and glides on from where the camera is.
        cameraKit.SwitchCameraDistanceMode(distance.pivotLocalPosition, distance.armLength, distance.fov, config.distanceSwitchTweenParam);
    }
}
