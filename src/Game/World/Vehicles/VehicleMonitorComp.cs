using Engine.Physics;

namespace Veyra.World.Vehicles;

/// Watches for what missions and lessons wait for, and notes it in the log: a tilt, a jolt, and a vehicle that stands wholly inside
/// an area. Each watch is off until somebody wants it.
public sealed class VehicleMonitorComp : VehicleComp, IUpdate
{
    const float TitleAngleInvokeInterval = 0.5f, SpeedCheckInterval = 1;

    /// Kilometres an hour below which nobody parks any more.
    const float AreaCheckSpeedThreshold = 3;

    float? tiltAngle, speedChange;
    BoxCollider? area;
    float tiltTime, speedTime, lastSpeed;

    /// Degrees to the side.
    public void ToggleTileAngleCheck(bool on, float threshold) => tiltAngle = on ? threshold : null;

    /// Kilometres an hour within a second.
    public void ToggleSpeedChangeCheck(bool on, float threshold) => speedChange = on ? threshold : null;

    public void ToggleQuadAreaCheck(bool on, Collider? target)
    {
        area = on ? target as BoxCollider : null;
        if (on && target == null)
            MLog.Error?.Log(LogModule.Vehicle + "Vehicle monitor comp: ToggleQuadAreaCheck failed, bounds is null");
    }

    void IUpdate.OnUpdate(float dt)
    {
        if (tiltAngle is { } angle)
            CheckTilt(angle, dt);
        if (speedChange is { } change && (speedTime += dt) >= SpeedCheckInterval)
        {
            if (MathF.Abs(OwnerVehicle.speed - lastSpeed) is var jolt && jolt > change)
                MLog.Info?.Log(LogModule.Vehicle + $"Vehicle monitor comp: SpeedChangeEvent: {jolt}");
            (speedTime, lastSpeed) = (0, OwnerVehicle.speed);
        }
        if (area.Alive() is { } target && OwnerVehicle.speed >= AreaCheckSpeedThreshold
            && OwnerVehicle.VehiclePrefabConfig.BoundingTrigger.Alive() is { } own && IsWithin(own, target))
            MLog.Debug?.Log(LogModule.Vehicle + "Vehicle monitor comp: InQuadAreaEvent: Vehicle is in quad area");
    }

    void CheckTilt(float threshold, float dt)
    {
        var up = OwnerVehicle.VehicleEngineComp.GetVehicleRotator().Up;
        var tilt = MathF.Abs(MathF.Atan2(up.X, up.Y)) * Angles.ToDegrees;
        if (tilt <= threshold)
            tiltTime = 0;
        else if (tiltTime > 0.001f)
            tiltTime -= dt;
        else
        {
            MLog.Debug?.Log(LogModule.Vehicle + $"Vehicle monitor comp: TiltAngleEvent: {tilt}");
            tiltTime = TitleAngleInvokeInterval;
        }
    }

    /// Seen from above, as both boxes are measured: their sides lie along x and z.
    static bool IsWithin(BoxCollider own, BoxCollider target)
    {
        var away = Vector3.Abs(own.Transform.ToWorld(own.Center) - target.Transform.ToWorld(target.Center)) + own.Size / 2;
        return away.X < target.Size.X / 2 && away.Z < target.Size.Z / 2;
    }
}
