/*
 * Follows the vehicle that the player is in. OnEnable sets the field of view and pivot in the
 * shared kit, and SwitchTarget takes the distance from the vehicle's own configuration. Events
 * then shift the field of view step by step within the config's limits, and a key changes to the
 * first-person vehicle mode.
 */
using Engine.Physics;
using Veyra.Config;

namespace Veyra.World.Cameras;

/// <summary>Follows the player's vehicle while <see cref="TPSCameraController"/> isn't in use.</summary>
public sealed class VehicleMode : CameraModeBase
{
    VehicleCameraConfig config = new();

    public VehicleMode(CameraKit cameraKit) : base(cameraKit)
    {
        ListenInput(InputEventId.SwitchVehicleCameraMode, SwitchVehicleCameraMode);
        Listen(CameraEvents.VehicleFOVDeltaUpdate, OnVehicleFOVDeltaUpdate);
    }

    public override async Task OnInit()
    {
        config = await CameraManager.LoadConfig<VehicleCameraConfig>("VehicleCameraConfig");
        cameraComps.Add(new CameraFollowVehicleComp(cameraKit, config.cameraFollowVehicleConfig));
        cameraComps.Add(new CameraOcclusionDetectionComp(cameraKit, config.cameraOcclusionDetectionsConfig));
    }

    public override void OnEnable()
    {
        base.OnEnable();
        cameraKit.Camera.FieldOfView = cameraKit.OriginalFov = config.fov;
        cameraKit.OriginalPivotPosition = config.pivotLocalPosition;
    }

    public override void SwitchTarget(Transform target, bool needTransition)
    {
        if (FilmedPlayer.Vehicle is not { } vehicle)
        {
            MLog.Error?.Log(LogModule.Gameplay + "VehicleMode SwitchTarget: the player drives no vehicle");
            return;
        }
        EventManager.SendEvent(CameraEvents.SetExclusionCollider, vehicle.CoverCollider);
        // A vehicle without an entry keeps the kit's present arm length. A distance stored as -6
        // becomes 6, since a negative arm would put the camera beyond the point that it looks at.
        var arm = MathF.Abs(ConfigLoader.VehicleBaseMap.GetValueOrDefault(vehicle.ConfigId)?.cameraDistance ?? cameraKit.MaxArmLength);
        var placement = new CameraPlacement(config.verticalAngleAfterSwitch, config.pivotLocalPosition, arm) { InScreenSpace = true };
        cameraKit.SwitchTarget(target, placement, needTransition ? config.switchTweenParam : null);
    }

    void SwitchVehicleCameraMode()
    {
        // Ignores the key while the camera still glides to its target, or if there is no player to
        // become the next target.
        if (!cameraKit.TargetSwitchDone || PlayerManager.PlayerTransform is not { } player)
            return;
        CameraManager.SwitchCameraMode(CameraMode.FirstPersonVehicle);
        CameraManager.SwitchTarget(player, true, false);
    }

    /// <summary>
    /// The deltas add up on the current value. With the defaults, 78 + 5 gives 80 and 57 - 4 gives
    /// 55. Math.Max keeps the upper limit from falling below the lower one, for which Math.Clamp
    /// would throw.
    /// </summary>
    void OnVehicleFOVDeltaUpdate(float delta) =>
        cameraKit.Camera.FieldOfView =
        Math.Clamp(cameraKit.Camera.FieldOfView + delta, config.fov, Math.Max(config.nOSBoostMaxFOV, config.fov));
}
