using static Veyra.Config.ConfigConst;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// Manages the health of players. Dead players, and those who fall out of the world, return in front of the nearest hospital.
/// </summary>
sealed class Health : Feature
{
    /// <summary>Maximum damage of one hit by the police.</summary>
    const int MostDamage = 10;

    /// <summary>Maximum number of hits by the police in a second.</summary>
    const double HitsPerSecond = 2;

    /// <summary>Maximum distance in metres of a police officer's shot.</summary>
    const float FarthestShot = 200;

    /// <summary>Icon of police stations in the table StaticLocation.</summary>
    const int StationIcon = 6;

    /// <summary>Minimum seconds between two rescues of a living player.</summary>
    const double RescuePause = 60;

    /// <summary>Rescues by role, so that reconnecting doesn't allow another one.</summary>
    readonly Budgets<ulong> rescues;

    public Health(GameServer server) : base(server)
    {
        rescues = new(server.Clock, 1 / RescuePause, RescuePause);
        Answer(SceneCmd.Reborn, Revive);
        Answer(SceneCmd.TeleportToNearestRebornPoint, (citizen, _) => MayBeRescued(citizen) ? Rescue(citizen)
            : throw new RefusedException("The player was rescued a moment ago.", Refusal.TooOften));
        Answer(SceneCmd.TeleportToPoliceStation, (citizen, _) => TakeAway(citizen));
        Answer(SceneCmd.Suicide, (citizen, _) => Free(citizen));
    }

    internal override void Enter(Citizen citizen)
    {
        citizen.State.Status = new BaseStatus();
        citizen.Hits = new Budget(Server.Clock, HitsPerSecond, seconds: 1);
        var vitals = citizen.Vitals;
        citizen.State.GasInfo = vitals.Info;
        vitals.Changed += harm =>
        {
            if (harm is { By: not 0 and var by } && by != citizen.Entity && citizen.Scene.Find(by) is { } attacker)
                citizen.Attackers[attacker.Role.Id] = citizen.LastFight = attacker.LastFight = Universe.Now;
            citizen.Tell(update => update.GasInfo = vitals.Info);
            var isDead = vitals.IsDead && !Server.Features.Get<FirstAid>().Catch(citizen);
            if (citizen.State.Status.IsDead != isDead)
                citizen.Tell(update => update.Status = new BaseStatus { IsDead = isDead });
        };
        vitals.Died += harm => citizen.Scene.Show(citizen, harm.ToKill(citizen.Entity));
    }

    /// <summary>
    /// Decides who may hurt whom; no other code does. <paramref name="by"/> is the attacker's entity, or 0 for none. Players can fight each
    /// other in the city only. There, everybody may hurt a wanted player; that state comes from the player's own client. Others may be
    /// attacked by a player who has harmed people of the city, as the server has seen, and by players whom they have hurt. Nobody can fight
    /// a team mate, or a player in passive mode. An attacker who can't be found is a player who has left. Attackers who aren't players may
    /// hurt everybody.
    /// </summary>
    internal static bool MayHurt(ulong by, Citizen whom)
    {
        if (by == 0 || by == whom.Entity || whom.Scene.Entities.Find<SceneEntity>(by) != null)
            return true;
        return whom.Scene is City && whom.Scene.Find(by) is { } other && !IsPeaceful(whom) && !IsPeaceful(other)
            && FightRules.MayHurt(whom.State.WantedStatusInfo is { WantedLevel: > 0 }, other.Deeds > 0,
                other.Attackers.TryGetValue(whom.Role.Id, out var attacked) ? whom.Scene.Now - attacked : double.PositiveInfinity)
            && (whom.State.TeamInfo?.TeamInfo is not { TeamId: > 0 and var team } || other.State.TeamInfo?.TeamInfo?.TeamId != team);

        static bool IsPeaceful(Citizen citizen) => citizen.IsPeaceful || citizen.State.WantedStatusInfo is { PassiveMode: true };
    }

    /// <summary>Handles a fall that the player's client reports. Returns false if the fall is impossible, or another player's.</summary>
    internal bool TakeFall(Citizen citizen, FallData fall)
    {
        if (fall.Entity != citizen.Entity || fall.Damage <= 0 || !float.IsFinite(fall.Height + fall.Speed))
            return false;
        var harm = Server.Features.Get<Crashes>().HarmOfJump(citizen, fall) ?? fall.Damage;
        citizen.Vitals.Hurt(new Harm(HarmKind.Fall, harm));
        return true;
    }

    /// <summary>
    /// Handles hits that only the player's own client knows: by the police in its streets, and bullets of the city's people that a car of
    /// its traffic has caught. Returns false if the hit is impossible.
    /// </summary>
    internal bool TakeHit(Citizen citizen, HitData hit)
    {
        if (Server.Features.Get<Neighbours>().TakeBlow(citizen, hit))
            return true;
        if (hit is { HitType: HitKinds.Gun, Damage: 0 } && hit.TargetEntity == citizen.Entity)
        {
            (citizen.Scene.Entities.Find<Npc>(hit.AttackEntity)?.Mind as Recruit)?.Lose(new Foe(citizen, null));
            return true;
        }
        if (hit.TargetEntity != citizen.Entity || hit.Damage is <= 0 or > MostDamage)
            return false;
        // Late messages may report more hits at once than are possible; the rest is ignored.
        if (citizen.Vitals.IsDead || !citizen.Hits.Spend(1))
            return true;
        citizen.Vitals.Hurt(new Harm(HarmKind.Police, hit.Damage) { Hit = ShowShot(citizen, hit) });
        return true;
    }

    /// <summary>
    /// Shows a hit by the police to all clients nearby, the victim's included. Only the position of the gun comes from the client. Returns
    /// null if that is impossible.
    /// </summary>
    static HitData? ShowShot(Citizen citizen, HitData told)
    {
        var chest = citizen.Role.Place + Vector3.UnitY;
        if (told.FirePosition is not { } from
            || Vector3.Distance(Scene.Of(from), chest) is not (> 0.01f and < FarthestShot and var distance))
            return null;
        var hit = new HitData
        {
            TargetEntity = citizen.Entity, AttackerType = 1, HitType = HitKinds.Gun, BodyPart = 1, Damage = told.Damage,
            FirePosition = from, HitPosition = Scene.Of(chest), PassedDis = (int)distance,
        };
        citizen.Scene.Show(citizen, new SceneEvent { EnumType = SceneEventType.Hit, Hit = hit });
        return hit;
    }

    TeleportToPointNtf Revive(Citizen citizen, RebornReq request)
    {
        if (!citizen.Vitals.IsDead)
            throw new RefusedException("The player isn't dead.");
        citizen.Vitals.Heal();
        return Rescue(citizen);
    }

    /// <summary>Rescues a player who is stuck. Dead players use Revive.</summary>
    void Free(Citizen citizen)
    {
        if (citizen.Vitals.IsDead)
            return;
        if (MayBeRescued(citizen))
            citizen.Session.Push(SceneCmd.TeleportToPointNtf, Rescue(citizen));
        else
            citizen.Session.Push(SceneCmd.Tip, new TipNtf { CfgId = (int)TipReason.TooOften });
    }

    /// <summary>Living players can be rescued once a minute, since nobody can prove that they are stuck.</summary>
    bool MayBeRescued(Citizen citizen) => citizen.Vitals.IsDead || rescues.Spend(citizen.Role.Id, 1);

    /// <summary>Releases an arrested player in front of the nearest police station.</summary>
    TeleportToPointNtf TakeAway(Citizen citizen)
    {
        if (citizen.Vitals.IsDead)
            throw new RefusedException("The player is dead.");
        // A player who was caught during an outage is still wanted. Outside of the city, nobody is wanted or arrested.
        if (citizen.State is { Status.IsArrested: false, WantedStatusInfo.WantedLevel: 0 })
            throw new RefusedException("The player hasn't been arrested.");
        Server.Features.Get<Runs>().Arrest(citizen);
        Server.Features.Get<PassiveMode>().Pardon(citizen);
        var near = Server.Tables.StaticLocation.Values.Where(place => place.icon == StationIcon && place.sceneId == citizen.Scene.Number)
            .MinBy(place => Vector3.DistanceSquared(place.position, citizen.Role.Place));
        return near == null ? Rescue(citizen) : citizen.Scene.Teleport(citizen,
            citizen.Scene.FindRoomAt(near.position, near.rotation), near.rotation);
    }

    TeleportToPointNtf Rescue(Citizen citizen)
    {
        var scene = citizen.Scene;
        var near = Server.Tables.RespawnPoints.Values.Where(point => point.sceneId == scene.Number && scene.IsFree(point.position))
            .MinBy(point => Vector3.DistanceSquared(point.position, citizen.Role.Place));
        return near == null ? scene.Teleport(citizen, scene.FindFirstPlace()) : scene.Teleport(citizen, near.position, near.rotation);
    }
}
