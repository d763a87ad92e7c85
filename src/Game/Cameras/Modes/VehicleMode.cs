/*
 * Runs the view behind a driven vehicle. SwitchTarget has the vehicle's cover excluded and places
 * the camera at an arm length that fits the vehicle; an input event hands over to the first-person
 * vehicle mode, and another event widens or narrows the lens. OnEnable puts the lens back to its
 * configured width.
 */
using Engine;
using Engine.Physics;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Config;
using Veyra.MLogRuntime;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Behind the vehicle, as long as the player's own view isn't in use.
public sealed class VehicleMode : CameraModeBase
{
    VehicleCameraConfig _config = new();

    public VehicleMode(CameraKit cameraKit) : base(cameraKit)
    {
        _subscribers.AddInput(InputEventId.SwitchVehicleCameraMode, SwitchVehicleCameraMode);
        _subscribers.Add<float>(EventId.VehicleFOVDeltaUpdate, OnVehicleFOVDeltaUpdate);
    }

    public override async Task OnInit()
    {
        _config = await CameraManager.LoadConfig<VehicleCameraConfig>("VehicleCameraConfig");
        _cameraComps.Add(new CameraFollowVehicleComp(_cameraKit, _config.cameraFollowVehicleConfig));
        _cameraComps.Add(new CameraOcclusionDetectionComp(_cameraKit, _config.cameraOcclusionDetectionsConfig));
    }

    public override void OnEnable()
    {
        base.OnEnable();
        _cameraKit.Camera.FieldOfView = _cameraKit.OriginalFov = _config.fov;
        _cameraKit.OriginalPivotPosition = _config.pivotLocalPosition;
    }

    public override void SwitchTarget(Transform target, bool needTransition)
    {
        // Leaves before anything is sent or moved, so the camera stays with what it had.
        if (FilmedPlayer.Vehicle is not { } vehicle)
        {
            MLog.Error?.Log(LogModule.Gameplay + "VehicleMode SwitchTarget: the player drives no vehicle");
            return;
        }
        EventManager.SendEvent(EventId.SetExclusionCollider, vehicle.CoverCollider);
        // A row for this vehicle goes before the general arm length, and its sign is dropped: -6
        // gives 6.
        var arm = ConfigLoader.VehicleBaseMap.GetValueOrDefault(vehicle.ConfigId) is { } row ? MathF.Abs(row.cameraDistance) : _config.armLength;
        var placement = new CameraPlacement(_config.verticalAngleAfterSwitch, _config.pivotLocalPosition, arm) { InScreenSpace = true };
        _cameraKit.SwitchTarget(target, placement, needTransition ? _config.switchTweenParam : null);
    }

    void SwitchVehicleCameraMode()
    {
        // A press during a target switch is dropped, not kept for later.
        if (!_cameraKit.TargetSwitchDone || PlayerManager.PlayerTransform is not { } player)
            return;
        CameraManager.SwitchCameraMode(CameraMode.FirstPersonVehicle);
        CameraManager.SwitchTarget(player, true, false);
    }

    /// <summary>
    /// Changes add up on the present width. With fov 60 and a maximum of 75, 70 plus 10 gives 75,
    /// and 70 less 20 gives 60. The inner Max keeps the upper limit from falling below the lower
    /// one, at which Clamp would throw.
    /// </summary>
    void OnVehicleFOVDeltaUpdate(float delta) =>
        _cameraKit.Camera.FieldOfView = Math.Clamp(_cameraKit.Camera.FieldOfView + delta, _config.fov, Math.Max(_config.nOSBoostMaxFOV, _config.fov));
}
