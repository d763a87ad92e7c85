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
            var config = StateConfigManager.Get<CrashStateConfig>("CrashState");
            var away = Flat(Owner.Transform.Position - (crash.HashPosition?.ToVec3() ?? Owner.Transform.Position));
            var force = Math.Clamp(config.minCrashForce + config.extraForceRatio * crash.Speed, config.minCrashForce, config.maxCrashForce);
            Flight = away * (force * CrashStateConfig.SpeedOfForce) + Vector3.UnitY * config.lift;
        }
        base.OnEnter();
    }

    /// Otherwise it only pushes him aside.
    internal static bool IsHard(CrashData crash) => crash.Speed >= StateConfigManager.Get<CrashStateConfig>("CrashState").minCrashSpeed;
}
