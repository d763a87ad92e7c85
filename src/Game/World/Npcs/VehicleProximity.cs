using Veyra.Protocol;

namespace Veyra.World.Npcs;

/// <summary>Makes NPCs avoid approaching vehicles. Strong NPCs stop a slow vehicle and jump over a fast one.</summary>
static class VehicleProximity
{
    /// <summary>NPCs are warned if the vehicle would reach them within this many seconds.</summary>
    const float Ahead = 0.9f;

    /// <summary>Minimum distance of the warning in metres.</summary>
    const float Nearest = 4;

    /// <summary>Maximum distance of the warning in metres.</summary>
    const float Farthest = 18;

    /// <summary>Half width of the danger zone in metres.</summary>
    const float Aside = 1.5f;

    /// <summary>Speed in kilometres per hour below which NPCs ignore vehicles.</summary>
    const float Slow = 7;

    /// <summary>Speed in kilometres per hour above which NPCs throw themselves aside.</summary>
    const float Fast = 35;

    /// <summary>Warns the NPCs in front of a vehicle. Called by the client that controls the vehicle.</summary>
    internal static void Warn(Vehicle vehicle)
    {
        if (vehicle.speed < Slow)
            return;
        foreach (var npc in MonsterManager.MonsterMap.Values)
            if (npc.Alive() != null && npc is { IsInit: true, IsHumanoid: true } && WayOut(vehicle, npc.Transform.Position) is { } way
                && !WaitsToLeap(npc, vehicle) && npc.SyncStateComp.TryChangeToFastReflexSubState(
                    IsStrong(npc) ? FastReflexType.SpecialCrashDodge : FastReflexType.CrashDodge, vehicle.NetId))
                Avoid(npc, vehicle, way);
    }

    /// <summary>Lets the NPC avoid the nearest threat among all vehicles. Returns false if no vehicle comes at it.</summary>
    internal static bool TryDodge(MonsterController npc)
    {
        foreach (var vehicle in VehicleManager.VehiclesList.Values)
            if (vehicle.Alive() != null && vehicle.speed >= Slow && WayOut(vehicle, npc.Transform.Position) is { } way)
            {
                Avoid(npc, vehicle, way);
                return true;
            }
        return false;
    }

    static void Avoid(MonsterController npc, Vehicle vehicle, Vector3 way)
    {
        if (!IsStrong(npc))
            npc.FsmComp.Dodge(vehicle.Transform.Position, way, vehicle.speed > Fast);
        else if (vehicle.speed <= Fast)
            npc.FsmComp.StopCar(vehicle);
        else if (IsLow(vehicle))
            npc.FsmComp.JumpOver(vehicle);
        else
            npc.FsmComp.Dash(way);
    }

    static bool IsStrong(MonsterController npc) => npc.FastReflexTypeSet.Contains((int)FastReflexType.SpecialCrashDodge);

    static bool IsLow(Vehicle vehicle) => vehicle.VehicleCollisionHandlerComp.Body.Max.Y < HumanDodgeJumpOverCarState.Highest;

    /// <summary>Returns true while it is too early for a strong NPC to jump over the vehicle.</summary>
    static bool WaitsToLeap(MonsterController npc, Vehicle vehicle)
    {
        if (vehicle.speed <= Fast || !IsStrong(npc) || !IsLow(vehicle))
            return false;
        var body = vehicle.VehicleCollisionHandlerComp.Body;
        var gap = MathF.Abs(vehicle.Transform.ToLocal(npc.Transform.Position).Z) - body.Size.Z / 2;
        return gap > vehicle.speed / 3.6f * HumanDodgeJumpOverCarState.High;
    }

    /// <summary>
    /// Returns the way out of the danger zone to the nearer side. Returns null if the vehicle doesn't come at this position.
    /// </summary>
    static Vector3? WayOut(Vehicle vehicle, Vector3 place)
    {
        var speed = vehicle.rb.Velocity with { Y = 0 };
        var length = speed.Length();
        var gap = place - vehicle.Transform.Position;
        if (length < 1 || MathF.Abs(gap.Y) > 2)
            return null;
        var ahead = speed / length;
        var side = new Vector3(ahead.Z, 0, -ahead.X);
        var (far, aside) = (Vector3.Dot(gap, ahead), Vector3.Dot(gap, side));
        if (far < 0 || far > Math.Clamp(length * Ahead, Nearest, Farthest) + 2 || MathF.Abs(aside) > Aside)
            return null;
        return side * ((aside < 0 ? -1 : 1) * (Aside + 1.2f) - aside);
    }
}
