using static Veyra.Config.ConfigConst;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// Who lives, and how well. Who died, or fell out of the world, comes back into it before the nearest hospital.
[StandIn("weapons, and what heals")]
sealed class Health : Feature
{
    const double Full = 100;

    /// Of one hit, and how many there can be in a second.
    const int MostDamage = 10;
    const double HitsPerSecond = 2;

    /// Police stations on the map.
    const int StationIcon = 6;

    public Health(GameServer server) : base(server)
    {
        Answer(SceneCmd.Reborn, Revive);
        Answer(SceneCmd.TeleportToNearestRebornPoint, (citizen, _) => Rescue(citizen));
        Answer(SceneCmd.TeleportToPoliceStation, (citizen, _) => TakeAway(citizen));
        Answer(SceneCmd.Suicide, (citizen, _) => Free(citizen));
    }

    internal override void Enter(Citizen citizen)
    {
        citizen.State.Status = new BaseStatus();
        citizen.Hits = new Budget(Server.Clock, HitsPerSecond, seconds: 1);
        citizen.State.GasInfo = new GASProto
        {
            AttributeList =
            {
                Attribute(GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_MAX, Full),
                Attribute(GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT, Full),
                Attribute(GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_MAX, Full),
                Attribute(GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_CURRENT, 0),
            },
        };

        static AttributeProto Attribute(int key, double value) => new() { Key = key, BaseValue = value, CurrentValue = value };
    }

    /// False when nobody falls like that. Each tells of his own falls only.
    internal bool TakeFall(Citizen citizen, FallData fall)
    {
        if (fall.Entity != citizen.Entity || fall.Damage <= 0 || !float.IsFinite(fall.Height + fall.Speed))
            return false;
        var harm = Server.Features.Get<Crashes>().HarmOfJump(citizen, fall) ?? fall.Damage;
        Set(citizen, Math.Max(HealthOf(citizen).CurrentValue - harm, 0));
        return true;
    }

    /// What the police in his streets does to him, of which only he himself knows. False when nobody is hit like that.
    internal bool TakeHit(Citizen citizen, HitData hit)
    {
        if (hit.TargetEntity != citizen.Entity || hit.Damage is <= 0 or > MostDamage)
            return false;
        // Late messages may bring more at once than can have happened.
        if (citizen.State.Status is not { IsDead: true } && citizen.Hits.Spend(1))
            Set(citizen, Math.Max(HealthOf(citizen).CurrentValue - hit.Damage, 0));
        return true;
    }

    internal void Kill(Citizen citizen) => Set(citizen, 0);

    internal void Heal(Citizen citizen) => Set(citizen, Full);

    TeleportToPointNtf Revive(Citizen citizen, RebornReq request)
    {
        if (citizen.State.Status is not { IsDead: true })
            throw new RefusedException("He lives.");
        Set(citizen, Full);
        return Rescue(citizen);
    }

    /// Who is stuck. The dead have their own way back.
    void Free(Citizen citizen)
    {
        if (citizen.State.Status is not { IsDead: true })
            citizen.Session.Push(SceneCmd.TeleportToPointNtf, Rescue(citizen));
    }

    /// Whom the police has caught, it lets go before its nearest station.
    TeleportToPointNtf TakeAway(Citizen citizen)
    {
        var near = Server.Tables.StaticLocation.Values.Where(place => place.icon == StationIcon && place.sceneId == citizen.Scene.Number)
            .MinBy(place => Vector3.DistanceSquared(place.position, citizen.Role.Place));
        return near == null ? Rescue(citizen) : citizen.Scene.Teleport(citizen, near.position);
    }

    static void Set(Citizen citizen, double health)
    {
        if (citizen.IsInvincible && health < HealthOf(citizen).CurrentValue)
            return;
        HealthOf(citizen).CurrentValue = health;
        citizen.Tell(update => update.GasInfo = citizen.State.GasInfo);
        var isDead = health == 0;
        if (citizen.State.Status!.IsDead != isDead)
            citizen.Tell(update => update.Status = new BaseStatus { IsDead = isDead });
    }

    static AttributeProto HealthOf(Citizen citizen) =>
        citizen.State.GasInfo!.AttributeList.Find(static attribute =>
            attribute.Key == GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT)!;

    TeleportToPointNtf Rescue(Citizen citizen)
    {
        var scene = citizen.Scene;
        var near = Server.Tables.RespawnPoints.Values.Where(point => point.sceneId == scene.Number && scene.IsFree(point.position))
            .MinBy(point => Vector3.DistanceSquared(point.position, citizen.Role.Place));
        return near == null ? scene.Teleport(citizen, scene.FindFirstPlace()) : scene.Teleport(citizen, near.position, near.rotation);
    }
}
