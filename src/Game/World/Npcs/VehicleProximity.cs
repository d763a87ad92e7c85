using Veyra.Protocol;

namespace Veyra.World.Npcs;

/// People of the city get out of the way of a vehicle that comes at them. Those who are strong stop a slow one and leap over a fast one.
static class VehicleProximity
{
    /// Seconds that it is away, metres to look at least and at most, and beside its middle.
    const float Ahead = 0.9f, Nearest = 4, Farthest = 18, Aside = 1.5f;

    /// Kilometres an hour below which nobody cares, and from which they throw themselves aside.
    const float Slow = 7, Fast = 35;

    /// By the client that moves it.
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

    /// Somebody else's vehicle has startled him. False when there is none.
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

    /// Too early, and he lands on its roof.
    static bool WaitsToLeap(MonsterController npc, Vehicle vehicle)
    {
        if (vehicle.speed <= Fast || !IsStrong(npc) || !IsLow(vehicle))
            return false;
        var body = vehicle.VehicleCollisionHandlerComp.Body;
        var gap = MathF.Abs(vehicle.Transform.ToLocal(npc.Transform.Position).Z) - body.Size.Z / 2;
        return gap > vehicle.speed / 3.6f * HumanDodgeJumpOverCarState.High;
    }

    /// To the nearer side. Null when it goes elsewhere.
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
