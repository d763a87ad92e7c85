using System.Numerics;
using Veyra.Protocol;

namespace Veyra.World.Player;

/// A vehicle has hit him: he flies away from where it did, and gets up when he has come to rest.
public sealed class CrashState : RagdollState
{
    public override void OnEnter()
    {
        if (States.Crash is { } crash)
        {
            if (VehicleManager.TryQuery(crash.SelfEntity, out var vehicle)
                && vehicle.VehicleCollisionHandlerComp.FindPlaceBefore(Owner.Transform.Position) is { } before)
                Owner.SetPosition(before);
            Flight = FlightOf(Owner.Transform.Position - (crash.HashPosition?.ToVec3() ?? Owner.Transform.Position), crash.Speed);
        }
        base.OnEnter();
    }

    /// Metres a second. The way leads from where he was hit to him.
    internal static Vector3 FlightOf(Vector3 away, float speed)
    {
        var config = StateConfigManager.Get<CrashStateConfig>("CrashState");
        var force = Math.Clamp(config.minCrashForce + config.extraForceRatio * speed, config.minCrashForce, config.maxCrashForce);
        return Flat(away) * (force * CrashStateConfig.SpeedOfForce) + Vector3.UnitY * config.lift;
    }

    /// Kilometres an hour. Otherwise it only pushes him aside.
    internal static bool IsHard(float speed) => speed >= StateConfigManager.Get<CrashStateConfig>("CrashState").minCrashSpeed;
}
