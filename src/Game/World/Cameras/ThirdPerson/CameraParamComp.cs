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

    /// Degrees a second, and by how much that grows in a second. Who begins to look back keeps his bearings.
    const float FastestSwing = 120, SwingGrowth = 120;

    /// Metres for which somebody only backs out of a gap. The view looks back with a driver who drives on backwards.
    const float BacksOff = 16;

    IFilmedVehicle? filmed;
    double filmedSince, moved;
    float backed;
    float fovOffset;
    float maxFov;
    float moveSpeedOffset;

    /// Degrees a second, to the right.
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

    /// Where the view wants to look, and as if at which speed it goes there.
    (float Yaw, float Pace)? FindGoal()
    {
        var isNew = Time.Now - filmedSince is var seconds && seconds < FallInTime && tpsCameraController.SecondsWithoutInput > seconds;
        // Else the vehicle would stand between him and the camera.
        if (FilmedPlayer.Vehicle is not { } vehicle)
            return isNew && CameraControlBridge.BindPart.Alive() is { } part ? (part.WorldAngles.Y, FallInSpeed) : null;
        var rests = tpsCameraController.SecondsWithoutInput > CameraControlBridge.DriveConfig.ResetRotationWaitTime;
        if (rests && vehicle.Speed > SlowestSwing)
            return (backed < BacksOff ? vehicle.Yaw : vehicle.Yaw + 180, vehicle.Speed);
        // Also after a crash that has thrown it round, unless he looks about since.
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
        var wanted = Math.Clamp(Angles.Difference(tpsCameraController.Yaw, yaw)
            * Smooth.Share(speed * config.AutoHorizontalRotationSpeed, Time.Delta) / Math.Max(Time.Delta, 0.001f), -FastestSwing, FastestSwing);
        // It sets off gently, and is never faster than it wants to be.
        var most = (wanted * swing > 0 ? MathF.Abs(swing) : 0) + SwingGrowth * Time.Delta;
        swing = Math.Clamp(wanted, -most, most);
        tpsCameraController.Turn(
            Angles.Difference(tpsCameraController.Pitch, config.ResetTargetVertical)
            * Smooth.Share(speed * config.AutoVerticalRotationSpeed, Time.Delta), swing * Time.Delta);
    }
}
