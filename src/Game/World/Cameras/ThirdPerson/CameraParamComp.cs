using Veyra.Config;

namespace Veyra.World.Cameras;

/// <summary>
/// Adapts the view to vehicles and scopes. Speed widens the field of view and lets the camera follow more closely. Without mouse input the
/// camera returns behind the vehicle.
/// </summary>
sealed class CameraParamComp(TPSCameraController controller) : TpsCameraCompBase(controller)
{
    /// <summary>Speed in kilometres per hour below which the camera doesn't turn with the vehicle, because it is being parked.</summary>
    const float SlowestSwing = 1;

    /// <summary>Seconds after getting in during which the camera moves behind the vehicle.</summary>
    const float FallInTime = 2.5f;

    /// <summary>Vehicle speed in kilometres per hour at which the camera would turn as fast as it does after getting in.</summary>
    const float FallInSpeed = 45;

    /// <summary>Maximum turning speed of the camera in degrees per second.</summary>
    const float FastestSwing = 120;

    /// <summary>Maximum acceleration of the camera's turn in degrees per second squared. It keeps the player oriented.</summary>
    const float SwingGrowth = 120;

    /// <summary>Distance in metres that a vehicle must reverse before the camera looks backwards.</summary>
    const float BacksOff = 16;

    IFilmedVehicle? filmed;
    double filmedSince, moved;
    float backed;
    float fovOffset;
    float maxFov;
    float moveSpeedOffset;

    /// <summary>Turning speed of the camera in degrees per second, positive to the right.</summary>
    float swing;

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
        if (FilmedPlayer.Vehicle is { } vehicle)
            Notice(vehicle);
        if (FindGoal() is var (yaw, pace))
            SwingTo(yaw, pace);
        else
            swing = 0;
    }

    void Notice(IFilmedVehicle vehicle)
    {
        backed = vehicle.IsForwardMove || vehicle.Speed < SlowestSwing ? 0 : backed + vehicle.Velocity.Length() * Time.Delta;
        if (tpsCameraController.State == PlayerCameraStateEnums.DrivingCar)
            TakeSpeed(vehicle.Speed);
        if (vehicle.Speed > SlowestSwing)
            moved = Time.Now;
    }

    /// <summary>Returns the direction to turn to, and the vehicle speed that sets how fast the camera turns. Null to stay.</summary>
    (float Yaw, float Pace)? FindGoal()
    {
        if (FilmedPlayer.Vehicle is not { } vehicle)
            return null;
        var isNew = Time.Now - filmedSince is var seconds && seconds < FallInTime && tpsCameraController.SecondsWithoutInput > seconds;
        var rests = tpsCameraController.SecondsWithoutInput > CameraControlBridge.DriveConfig.ResetRotationWaitTime;
        if (rests && vehicle.Speed > SlowestSwing)
            return (backed < BacksOff ? vehicle.Yaw : vehicle.Yaw + 180, vehicle.Speed);
        // The camera also returns behind a vehicle that has been turned round by a crash, unless the player has moved the mouse since.
        return isNew || rests && tpsCameraController.SecondsWithoutInput > Time.Now - moved ? (vehicle.Yaw, FallInSpeed) : null;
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
        var speed = pace * 0.01f;
        var step = Angles.Difference(tpsCameraController.Yaw, yaw) * Smooth.Share(speed * config.AutoHorizontalRotationSpeed, Time.Delta);
        var wanted = Math.Clamp(step / Math.Max(Time.Delta, 0.001f), -FastestSwing, FastestSwing);
        // The camera's turn accelerates gently, but never exceeds the wanted speed.
        var most = (wanted * swing > 0 ? MathF.Abs(swing) : 0) + SwingGrowth * Time.Delta;
        swing = Math.Clamp(wanted, -most, most);
        tpsCameraController.Turn(
            Angles.Difference(tpsCameraController.Pitch, config.ResetTargetVertical)
            * Smooth.Share(speed * config.AutoVerticalRotationSpeed, Time.Delta), swing * Time.Delta);
    }
}
