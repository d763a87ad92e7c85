using Veyra.Config;

namespace Veyra.World.Cameras;

/// At the wheel, speed widens the view and holds the camera closer, and the camera swings back behind the vehicle when
/// the mouse rests. Through sights, the sight says how wide the view is.
sealed class CameraParamComp(TPSCameraController controller) : TpsCameraCompBase(controller)
{
    /// Slower vehicles are being parked.
    const float SlowestSwing = 1;

    /// Seconds in which it falls in behind a vehicle that the player has just got into, as fast as behind one of this speed.
    const float FallInTime = 2.5f, FallInSpeed = 45;

    IFilmedVehicle? filmed;
    double filmedSince;
    float fovOffset;
    float maxFov;
    float moveSpeedOffset;

    public float GetCurFov(float fov)
    {
        if (FilmedPlayer.Vehicle != null)
            return Math.Clamp(fov + fovOffset, 0, Math.Max(maxFov, fov));
        var isAds = tpsCameraController.State == PlayerCameraStateEnums.Ads;
        return isAds && ConfigLoader.AdsMap.GetValueOrDefault(CameraControlBridge.AdsId) is { } sight ? sight.fov : fov;
    }

    public float GetCurMoveSpeed(float speed) => FilmedPlayer.Vehicle != null ? speed + moveSpeedOffset : speed;

    public override void OnUpdate()
    {
        if (!ReferenceEquals(filmed, FilmedPlayer.Vehicle))
            (filmed, filmedSince) = (FilmedPlayer.Vehicle, Time.Now);
        if (FilmedPlayer.Vehicle is not { } vehicle)
            return;
        if (tpsCameraController.State == PlayerCameraStateEnums.DrivingCar)
            TakeSpeed(vehicle.Speed);
        if (tpsCameraController.SecondsWithoutInput > CameraControlBridge.DriveConfig.ResetRotationWaitTime && vehicle.Speed > SlowestSwing)
            SwingBehind(vehicle, vehicle.Speed);
        else if (Time.Now - filmedSince is var seconds && seconds < FallInTime && tpsCameraController.SecondsWithoutInput > seconds)
            SwingBehind(vehicle, FallInSpeed);
    }

    void TakeSpeed(float speed)
    {
        fovOffset = 0;
        maxFov = 0;
        foreach (var band in CameraControlBridge.DriveConfig.FovChangeBySpeedConfigs)
        {
            if (speed <= band.MinSpeed)
                continue;
            fovOffset += (Math.Min(speed, band.MaxSpeed) - band.MinSpeed) * band.DeltaFov;
            maxFov = band.MaxFov;
        }
        foreach (var band in CameraControlBridge.DriveConfig.MoveSpeedChangeBySpeedConfigs)
            if (speed > band.MinSpeed && speed <= band.MaxSpeed)
                moveSpeedOffset = band.SpeedOffset;
    }

    void SwingBehind(IFilmedVehicle vehicle, float pace)
    {
        var config = CameraControlBridge.DriveConfig;
        var yaw = vehicle.IsForwardMove ? vehicle.Yaw : vehicle.Yaw + 180;
        var speed = pace * 0.01f;
        tpsCameraController.Turn(
            Angles.Difference(tpsCameraController.Pitch, config.ResetTargetVertical)
            * Smooth.Share(speed * config.AutoVerticalRotationSpeed, Time.Delta),
            Angles.Difference(tpsCameraController.Yaw, yaw) * Smooth.Share(speed * config.AutoHorizontalRotationSpeed, Time.Delta));
    }
}
