using Veyra.Config;

namespace Veyra.World.Cameras;

/// At the wheel, speed widens the view and holds the camera closer, and the camera swings back behind the vehicle when
/// the mouse rests; who gets off has it behind himself. Through sights, the sight says how wide the view is.
sealed class CameraParamComp(TPSCameraController controller) : TpsCameraCompBase(controller)
{
    /// Slower vehicles are being parked.
    const float SlowestSwing = 1;

    /// Seconds in which it falls in behind a vehicle that the player has just got into, as fast as behind one of this speed.
    const float FallInTime = 2.5f, FallInSpeed = 45;

    /// Degrees a second. Who begins to look back keeps his bearings.
    const float FastestSwing = 160;

    /// Seconds for which somebody only backs off. It looks back with who drives on backwards.
    const double BacksOff = 2.5;

    IFilmedVehicle? filmed;
    double filmedSince, wentForward, moved;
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
        var isNew = Time.Now - filmedSince is var seconds && seconds < FallInTime && tpsCameraController.SecondsWithoutInput > seconds;
        if (FilmedPlayer.Vehicle is not { } vehicle)
        {
            // Else the vehicle would stand between him and the camera.
            if (isNew && CameraControlBridge.BindPart.Alive() is { } part)
                SwingTo(part.WorldAngles.Y, FallInSpeed);
            return;
        }
        if (vehicle.IsForwardMove || vehicle.Speed < SlowestSwing)
            wentForward = Time.Now;
        if (tpsCameraController.State == PlayerCameraStateEnums.DrivingCar)
            TakeSpeed(vehicle.Speed);
        if (vehicle.Speed > SlowestSwing)
            moved = Time.Now;
        var rests = tpsCameraController.SecondsWithoutInput > CameraControlBridge.DriveConfig.ResetRotationWaitTime;
        if (rests && vehicle.Speed > SlowestSwing)
            SwingTo(Time.Now - wentForward < BacksOff ? vehicle.Yaw : vehicle.Yaw + 180, vehicle.Speed);
        // Also after a crash that has thrown it round, unless he looks about since.
        else if (isNew || rests && tpsCameraController.SecondsWithoutInput > Time.Now - moved)
            SwingTo(vehicle.Yaw, FallInSpeed);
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

    void SwingTo(float yaw, float pace)
    {
        var config = CameraControlBridge.DriveConfig;
        var (speed, most) = (pace * 0.01f, FastestSwing * Time.Delta);
        tpsCameraController.Turn(
            Angles.Difference(tpsCameraController.Pitch, config.ResetTargetVertical)
            * Smooth.Share(speed * config.AutoVerticalRotationSpeed, Time.Delta),
            Math.Clamp(Angles.Difference(tpsCameraController.Yaw, yaw)
                * Smooth.Share(speed * config.AutoHorizontalRotationSpeed, Time.Delta), -most, most));
    }
}
