using System.Numerics;
using Engine.Physics;

namespace Veyra.World.Player;

/// <summary>Finds a free position for a character near one that is occupied.</summary>
public static class PositionAdjuster
{
    const string Path = "Config/GameConfig/PositionAdjusterConfig.asset";

    /// <summary>Height in metres above the ground up to which obstacles are ignored, such as kerbs.</summary>
    const float Clearance = 0.5f;

    /// <summary>Angle in radians between two tested positions on a ring.</summary>
    const float AngleStep = 0.5f;

    /// <summary>Maximum depth in metres at which ground is found below a tested position.</summary>
    const float GroundDepth = 20;

    static readonly Collider[] touched = new Collider[16];
    static PositionAdjusterConfig config = new();

    public static async Task Init() => config = await LoaderManager.LoadAssetAsync<PositionAdjusterConfig>(Path) ?? config;

    /// <summary>Returns the nearest free position on growing rings around the centre, or the centre itself if there is none.</summary>
    public static Vector3 SpiralSearch(Vector3 center, CapsuleInfo capsule)
    {
        var start = Random.Shared.NextSingle() * MathF.Tau;
        var angle = start;
        var step = config.stepDistance;
        for (var i = 0; i < config.maxIterations && step <= config.maxSearchRadius; i++)
        {
            var candidate = FindGroundPosition(center + new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle)) * step);
            if (IsPositionValid(candidate, capsule))
            {
                MLog.Debug?.Log(LogModule.Player + "原始位置" + center.ToString() + "不可用， 调整后位置" + candidate.ToString() + "， 起始角度"
                    + start * Angles.ToDegrees + "°");
                return candidate;
            }
            angle += AngleStep;
            if (angle >= MathF.Tau)
            {
                angle = 0;
                step = step + config.stepDistance;
            }
        }
        MLog.Warning?.Log(LogModule.Player + "无法找到合适的位置，返回原始位置: " + center.ToString());
        return center;
    }

    public static Vector3 FindGroundPosition(Vector3 position) =>
        PhysicsWorld.Ray(position + Vector3.UnitY * config.groundCheckDistance, -Vector3.UnitY, out var hit, GroundDepth,
            config.groundLayer, TriggerRule.Ignore) ? hit.Point : position;

    /// <summary>Returns true if no player stands at the position and the capsule fits there.</summary>
    public static bool IsPositionValid(Vector3 position, CapsuleInfo capsule)
    {
        foreach (var ped in PedManager.PedList.Values)
            if (Vector3.Distance(FindGroundPosition(ped.Transform.Position), position) < 2 * config.pedRadius)
                return false;
        return IsFree(position, capsule, config.player_excludeLayers)
            && IsPathClear(position, position + Vector3.UnitY * Clearance, capsule);
    }

    /// <summary>Returns true if the capsule can move straight from start to end.</summary>
    public static bool IsPathClear(Vector3 start, Vector3 end, CapsuleInfo capsule)
    {
        const float closest = 0.1f;
        var steps = (int)MathF.Ceiling(Vector3.Distance(start, end) / Math.Max(capsule.radius, closest));
        for (var i = 1; i <= steps; i++)
            if (!IsFree(Vector3.Lerp(start, end, (float)i / steps), capsule, config.excludeLayers))
            {
                MLog.Info?.Log(LogModule.Player + "路径被阻挡: " + start.ToString() + " -> " + end.ToString());
                return false;
            }
        return true;
    }

    static bool IsFree(Vector3 position, CapsuleInfo capsule, int layers) =>
        PhysicsWorld.Overlap(new Capsule(capsule.radius, capsule.height), position + Vector3.UnitY * (Clearance + capsule.height / 2),
            touched, layers, TriggerRule.Ignore) == 0;
}
