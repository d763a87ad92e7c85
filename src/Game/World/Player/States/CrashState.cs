using System.Numerics;
using Veyra.Protocol;

namespace Veyra.World.Player;

/// <summary>A vehicle has hit the player, who is thrown away and gets up after coming to rest.</summary>
public sealed class CrashState : RagdollState
{
    /// <summary>A vehicle hits the legs, so the feet go first and the body falls back onto the bonnet.</summary>
    protected override float Tumble => -4;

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

    /// <summary>
    /// Returns the velocity of the flight in metres per second. <paramref name="away"/> leads from the point of impact to the player; the
    /// vehicle's speed is in kilometres per hour.
    /// </summary>
    internal static Vector3 FlightOf(Vector3 away, float speed)
    {
        var config = StateConfigManager.Get<CrashStateConfig>("CrashState");
        var force = Math.Clamp(config.minCrashForce + config.extraForceRatio * speed, config.minCrashForce, config.maxCrashForce);
        return Flat(away) * (force * CrashStateConfig.SpeedOfForce) + Vector3.UnitY * config.lift;
    }

    /// <summary>
    /// Returns true if a vehicle at this speed, in kilometres per hour, knocks the player over instead of pushing them aside.
    /// </summary>
    internal static bool IsHard(float speed) => speed >= StateConfigManager.Get<CrashStateConfig>("CrashState").minCrashSpeed;
}
