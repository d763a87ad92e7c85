/*
 * Adjusts the controller's lens and follow speed, and turns it while driving. OnUpdate works out
 * offsets from the vehicle's speed and stores them; GetCurFov and GetCurMoveSpeed add them to the
 * value they are given. Outside a vehicle the offsets are left out, and only a sight can change
 * the lens.
 */
using Engine;
using Veyra.Gameplay.Config;

namespace Veyra.Gameplay.Modules.BigWorld;

/// At the wheel, speed widens the view and holds the camera closer, and the camera swings back behind the vehicle when
/// the mouse rests. Through sights, the sight says how wide the view is.
sealed class CameraParamComp(TPSCameraController controller) : TpsCameraCompBase(controller)
{
    /// Slower vehicles are being parked.
    const float SlowestSwing = 1;

    float _fovOffest;
    float _maxFov;
    float _moveSpeedOffest;

    public float GetCurFov(float fov)
    {
        // The larger of the two limits is used, so a low _maxFov can't make the view narrower than
        // the given fov.
        if (FilmedPlayer.Vehicle != null)
            return Math.Clamp(fov + _fovOffest, 0, Math.Max(_maxFov, fov));
        var isAds = _tpsCameraController.State == PlayerCameraStateEnums.Ads;
        // A sight without a row in AdsMap leaves the given fov as it is.
        return isAds && ConfigLoader.AdsMap.GetValueOrDefault(CameraControlBridge.AdsId) is { } sight ? sight.fov : fov;
    }

    public float GetCurMoveSpeed(float speed) => FilmedPlayer.Vehicle != null ? speed + _moveSpeedOffest : speed;

    public override void OnUpdate()
    {
        if (FilmedPlayer.Vehicle is not { } vehicle)
            return;
        if (_tpsCameraController.State == PlayerCameraStateEnums.DrivingCar)
            TakeSpeed(vehicle.Speed);
        if (_tpsCameraController.SecondsWithoutInput > CameraControlBridge.DriveConfig.ResetRotationWaitTime && vehicle.Speed > SlowestSwing)
            SwingBehind(vehicle);
    }

    void TakeSpeed(float speed)
    {
        (_fovOffest, _maxFov) = (0, 0);
        foreach (var band in CameraControlBridge.DriveConfig.FovChangeBySpeedConfigs)
        {
            if (speed <= band.MinSpeed)
                continue;
            // Each band adds its own part of the speed. With bands from 0 to 50 at 0.1 and from 50
            // to 100 at 0.2, a speed of 70 gives 5 + 4 = 9. The last band reached sets the limit,
            // so their order matters.
            _fovOffest += (Math.Min(speed, band.MaxSpeed) - band.MinSpeed) * band.DeltaFov;
            _maxFov = band.MaxFov;
        }
        foreach (var band in CameraControlBridge.DriveConfig.MoveSpeedChangeBySpeedConfigs)
            if (speed > band.MinSpeed && speed <= band.MaxSpeed)
                _moveSpeedOffest = band.SpeedOffset;
    }

    void SwingBehind(IFilmedVehicle vehicle)
    {
        var config = CameraControlBridge.DriveConfig;
        // In reverse the camera looks the way the vehicle moves, so a yaw of 30 becomes 210.
        var yaw = vehicle.IsForwardMove ? vehicle.Yaw : vehicle.Yaw + 180;
        var speed = vehicle.Speed * 0.01f;
        // Only a share of what is left is turned in a frame, and the share grows with speed, so
        // the swing is gentler in a slow vehicle.
        _tpsCameraController.Turn(
            Angles.Difference(_tpsCameraController.Pitch, config.ResetTargetVertical) * Smooth.Share(speed * config.AutoVerticalRotationSpeed, Time.Delta),
            Angles.Difference(_tpsCameraController.Yaw, yaw) * Smooth.Share(speed * config.AutoHorizontalRotationSpeed, Time.Delta));
    }
}
