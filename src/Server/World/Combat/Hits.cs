using Veyra.Protocol;
using Property = Veyra.Config.ConfigEnum.WeaponPropertyType;

namespace Veyra.Server.World;

/// Judges what clients tell of their hits. What the shooter saw counts, as far as it can have been so: the client names the place, and
/// everything else is known here.
sealed class Hits(GameServer server) : Feature(server)
{
    /// Metres: how far a muzzle is from whoever holds it, a hit from the way of who is struck, and the height of a body.
    const float ArmsLength = 2, Slack = 1, Height = 1.9f, CarSize = 4;

    /// Metres from the middle of a vehicle to who sits in it.
    const float Cabin = 1.5f;

    /// Metres by which somebody may have moved on since.
    const float Late = 3;

    /// Metres at both ends of its way that a bullet is believed: what he holds the gun over, and what the struck one stands at.
    const float Ends = 0.7f, Corner = 0.25f;

    /// Metres by which one of the city's people may be seen elsewhere than he is.
    const float Lag = 2.5f;

    static readonly float[] parts = [2, 1, 0.7f];

    /// False when nobody hits like that.
    internal bool Take(Citizen citizen, HitData hit)
    {
        if (hit.HitType == HitKinds.Fist)
            return Server.Features.Get<Blows>().Take(citizen, hit);
        if (hit.AttackEntity != citizen.Entity || hit.HitType is not (HitKinds.Gun or HitKinds.Blast) || hit.FirePosition is not { } from
            || hit.HitPosition is not { } place)
            return false;
        var (muzzle, struck) = (Scene.Of(from), Scene.Of(place));
        if (!float.IsFinite(muzzle.LengthSquared() + struck.LengthSquared()) || (uint)hit.BodyPart >= parts.Length)
            return false;
        if (hit.HitType == HitKinds.Blast)
            return TakeBlast(citizen, hit, muzzle);
        // He may have changed it since.
        if (Weapons.InHand(citizen) is not { } weapon || weapon.WeaponId != hit.WeaponId || Server.Features.Get<Weapons>().Of(citizen) is not { } arms)
            return true;
        var distance = Vector3.Distance(muzzle, struck);
        if (citizen.Trail.DistanceTo(muzzle, Universe.Now, Height) > ArmsLength || distance > Weapons.ValueOf(weapon, Property.Range, 100) + Late
            || !arms.Answer(Universe.Now) || !IsFree(citizen.Scene, muzzle, struck))
            return false;
        var harm = new Harm(HarmKind.Shot, DamageOf(weapon, distance) * parts[hit.BodyPart], citizen.Entity);
        Strike(citizen, hit, struck, harm);
        return true;
    }

    /// The place where it burst comes as that from which he fired.
    bool TakeBlast(Citizen citizen, HitData hit, Vector3 center)
    {
        if (!Server.Features.Get<Throws>().MayBurst(citizen, center, hit.TargetEntity))
            return false;
        var there = citizen.Scene.Find(hit.TargetEntity)?.Role.Place ?? citizen.Scene.Entities.Find<SceneEntity>(hit.TargetEntity)?.Place;
        if (there is { } place && Vector3.Distance(place, center) is var distance && distance < BlastRules.Radius + Slack
            && IsFree(citizen.Scene, center + Vector3.UnitY * 0.2f, place + Vector3.UnitY))
            Strike(citizen, hit, place, new Harm(HarmKind.Blast, BlastRules.Damage * Math.Clamp(1 - distance / BlastRules.Radius, 0.1f, 1),
                citizen.Entity));
        return true;
    }

    void Strike(Citizen citizen, HitData hit, Vector3 struck, Harm harm)
    {
        if (citizen.Scene.Find(hit.TargetEntity) is { } target)
            Hit(citizen, target, hit, struck, harm);
        else if (citizen.Scene.Entities.Find<Npc>(hit.TargetEntity) is { } npc)
            Hit(citizen, npc, hit, struck, harm);
        else if (citizen.Scene.Entities.Find<SceneEntity>(hit.TargetEntity) is { Vitals: { } vitals } thing
            && Vector3.Distance(thing.Place, struck) < CarSize + Late && (thing is not Vehicle vehicle || MayHurt(citizen, vehicle)))
            vitals.Hurt(harm);
        if (citizen.Scene.Entities.Find<Thing>(hit.TargetEntity) is { Vitals.IsWhole: false } damaged)
            Server.Features.Get<Things>().RepairLater(damaged);
    }

    /// <summary>Both its driver and its owner must be somebody whom he may hurt. An owner who is elsewhere can't defend it.</summary>
    static bool MayHurt(Citizen citizen, Vehicle vehicle) => (vehicle.Driver is not { } driver || Health.MayHurt(citizen.Entity, driver))
        && (vehicle.State.OwnerInfo is not { OwnerRole: not 0 and var owner } || owner == citizen.Role.Id
            || citizen.Scene.People.FirstOrDefault(other => other.Role.Id == owner) is { } there && Health.MayHurt(citizen.Entity, there));

    void Hit(Citizen citizen, Citizen target, HitData hit, Vector3 struck, Harm harm)
    {
        // In a car nobody feels a blast before the car does.
        if (target.Seat != null && harm.Kind == HarmKind.Blast || target.Vitals.IsDead
            || target.Trail.DistanceTo(struck, Universe.Now, Height) > (target.Seat == null ? Slack : Slack + Cabin) || !Health.MayHurt(citizen.Entity, target))
            return;
        hit.Damage = (int)Math.Ceiling(harm.Amount);
        hit.IsExecutionHit = false;
        target.LastFight = citizen.LastFight = Universe.Now;
        target.Scene.Show(target, new SceneEvent { EnumType = SceneEventType.Hit, Hit = hit });
        target.Vitals.Hurt(harm);
    }

    /// What that does to him, and who has to answer for it, is the affair of Neighbours.
    void Hit(Citizen citizen, Npc npc, HitData hit, Vector3 struck, Harm harm)
    {
        if (npc.Vitals.IsDead || Vector3.Distance(npc.Place + Vector3.UnitY, struck) > Lag || npc.Mind is Watchman && !Watchman.MayFight(citizen))
            return;
        hit.Damage = (int)Math.Ceiling(harm.Amount);
        hit.IsExecutionHit = false;
        citizen.LastFight = Universe.Now;
        citizen.Scene.Show(npc, new SceneEvent { EnumType = SceneEventType.Hit, Hit = hit });
        npc.Vitals.Hurt(harm);
    }

    /// Nothing solid stands between them, but for a corner that his own game may have a little elsewhere.
    static bool IsFree(Scene scene, Vector3 muzzle, Vector3 struck)
    {
        var way = struck - muzzle;
        if (way.Length() < 2 * Ends)
            return true;
        var (ahead, sight) = (Vector3.Normalize(way) * Ends, scene.Terrain);
        var beside = Vector3.Cross(Vector3.UnitY, ahead) * (Corner / Ends);
        return sight.IsClear(muzzle + ahead, struck - ahead) || sight.IsClear(muzzle + ahead + beside, struck - ahead + beside)
            || sight.IsClear(muzzle + ahead - beside, struck - ahead - beside);
    }

    /// Less from afar.
    static double DamageOf(WeaponProto weapon, float distance)
    {
        var range = Weapons.ValueOf(weapon, Property.Range, 100);
        return GunRules.DamageAt(distance, Weapons.ValueOf(weapon, Property.AttackDamage),
            Weapons.ValueOf(weapon, Property.WeakenDistance, range), range, Weapons.ValueOf(weapon, Property.MinDamageRatio, 1));
    }
}
