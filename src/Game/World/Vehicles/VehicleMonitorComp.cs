using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>Logs a strong tilt, a sudden change of speed, or a vehicle inside an area. Each check is off until it is switched on.</summary>
public sealed class VehicleMonitorComp : VehicleComp, IUpdate
{
    /// <summary>Seconds between two log entries about a tilt.</summary>
    const float TitleAngleInvokeInterval = 0.5f;

    /// <summary>Seconds between two measurements of the speed.</summary>
    const float SpeedCheckInterval = 1;

    /// <summary>Speed in kilometres per hour from which the vehicle's presence in the area is logged.</summary>
    const float AreaCheckSpeedThreshold = 3;

    float? tiltAngle, speedChange;
    BoxCollider? area;
    float tiltTime, speedTime, lastSpeed;

    /// <summary>Switches the check for a sideways tilt on or off. The threshold is in degrees.</summary>
    public void ToggleTileAngleCheck(bool on, float threshold) => tiltAngle = on ? threshold : null;

    /// <summary>Switches the check for a change of speed on or off. The threshold is in kilometres per hour within a second.</summary>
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

    /// <summary>Returns true if the vehicle's box lies within the area, seen from above. Rotations are ignored.</summary>
    static bool IsWithin(BoxCollider own, BoxCollider target)
    {
        var away = Vector3.Abs(own.Transform.ToWorld(own.Center) - target.Transform.ToWorld(target.Center)) + own.Size / 2;
        return away.X < target.Size.X / 2 && away.Z < target.Size.Z / 2;
    }
}
