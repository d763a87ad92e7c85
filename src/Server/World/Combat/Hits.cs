using Veyra.Protocol;
using Property = Veyra.Config.ConfigEnum.WeaponPropertyType;

namespace Veyra.Server.World;

/// <summary>
/// Checks the hits that clients report. What the shooter saw counts, as far as it is possible: the client names the target and the place,
/// and the server computes the damage.
/// </summary>
sealed class Hits(GameServer server) : Feature(server)
{
    /// <summary>Maximum distance in metres between a gun and its player.</summary>
    const float ArmsLength = 2;

    /// <summary>Maximum distance in metres between a hit and the victim's recent path.</summary>
    const float Slack = 1;

    /// <summary>Height of a person in metres.</summary>
    const float Height = 1.9f;

    /// <summary>Maximum distance in metres between the middle of a vehicle and a hit on it.</summary>
    const float CarSize = 4;

    /// <summary>Additional distance in metres for a victim inside a vehicle.</summary>
    const float Cabin = 1.5f;

    /// <summary>Tolerance in metres for a target that has moved since the shot.</summary>
    const float Late = 3;

    /// <summary>
    /// Length in metres at each end of a shot that isn't checked for obstacles, such as the cover over which the player shoots.
    /// </summary>
    const float Ends = 0.7f;

    /// <summary>
    /// Distance in metres to both sides of a shot at which a free line counts too, because a corner may be at a slightly different place on
    /// the client.
    /// </summary>
    const float Corner = 0.25f;

    /// <summary>Tolerance in metres for the position of a person of the city, which may differ on the client.</summary>
    const float Lag = 2.5f;

    /// <summary>Force with which the centre of an explosion throws players back. They fly about as many metres.</summary>
    const float Push = 5;

    /// <summary>Factors for the damage, by the part of the body: head, chest, limbs.</summary>
    static readonly float[] parts = [2, 1, 0.7f];

    /// <summary>Handles a hit. Returns false if it is impossible.</summary>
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
        // The player may have changed the weapon since the shot.
        if (Weapons.InHand(citizen) is not { } weapon || weapon.WeaponId != hit.WeaponId
            || citizen.Arms is not { } arms)
            return true;
        var distance = Vector3.Distance(muzzle, struck);
        if (citizen.Trail.DistanceTo(muzzle, Universe.Now, Height) > ArmsLength
            || distance > Weapons.ValueOf(weapon, Property.Range, 100) + Late
            || !arms.Answer(Universe.Now) || !IsFree(citizen.Scene, muzzle, struck))
            return false;
        var harm = new Harm(HarmKind.Shot, DamageOf(weapon, distance) * parts[hit.BodyPart], citizen.Entity);
        Strike(citizen, hit, struck, harm);
        return true;
    }

    /// <summary>Handles a hit by an explosion. Its centre is in FirePosition.</summary>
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

    /// <summary>
    /// Tells whether the player may hurt both the driver and the owner of a vehicle. An owner in another scene protects it.
    /// </summary>
    static bool MayHurt(Citizen citizen, Vehicle vehicle) => (vehicle.Driver is not { } driver || Health.MayHurt(citizen.Entity, driver))
        && (vehicle.State.OwnerInfo is not { OwnerRole: not 0 and var owner } || owner == citizen.Role.Id
            || citizen.Scene.People.FirstOrDefault(other => other.Role.Id == owner) is { } there && Health.MayHurt(citizen.Entity, there));

    void Hit(Citizen citizen, Citizen target, HitData hit, Vector3 struck, Harm harm)
    {
        // An explosion doesn't hurt players in a vehicle directly: it damages the vehicle.
        if (target.Seat != null && harm.Kind == HarmKind.Blast || target.Vitals.IsDead
            || target.Trail.DistanceTo(struck, Universe.Now, Height) > (target.Seat == null ? Slack : Slack + Cabin)
            || !Health.MayHurt(citizen.Entity, target))
            return;
        hit.Damage = (int)Math.Ceiling(harm.Amount);
        hit.IsExecutionHit = false;
        target.LastFight = citizen.LastFight = Universe.Now;
        target.Scene.Show(target, new SceneEvent { EnumType = SceneEventType.Hit, Hit = hit });
        Practise(citizen, harm);
        target.Vitals.Hurt(harm with { Hit = hit });
        if (harm.Kind == HarmKind.Blast)
            KnockBack(target, Scene.Of(hit.FirePosition!), (float)harm.Amount / BlastRules.Damage);
    }

    /// <summary>Throws all players near an explosion back.</summary>
    internal static void KnockBack(Scene scene, Vector3 center)
    {
        foreach (var citizen in scene.People)
            if (Vector3.Distance(citizen.Role.Place, center) is var distance && distance < BlastRules.Radius)
                KnockBack(citizen, center, 1 - distance / BlastRules.Radius);
    }

    /// <summary>
    /// Throws a player away from an explosion; a <paramref name="share"/> of 1 stands for its centre. The player's own client does it.
    /// </summary>
    static void KnockBack(Citizen citizen, Vector3 center, float share)
    {
        if (citizen.Vitals.IsDead || citizen.IsDown || citizen.Seat != null)
            return;
        var away = (citizen.Role.Place - center) with { Y = 0 };
        var push = (away.Length() > 0.1f ? Vector3.Normalize(away) : -Vector3.UnitZ) + Vector3.UnitY;
        citizen.TellSelf(update => update.MovementInfo = new MovementProto
        {
            Model = TraceModel.Knockback, ControlEntity = citizen.Entity,
            KnockbackModel = new KnockbackModelProto { Force = Scene.Of(push * (Push * (0.5f + share / 2))) },
        });
    }

    /// <summary>Hurts a person of the city. Neighbours handles the consequences.</summary>
    void Hit(Citizen citizen, Npc npc, HitData hit, Vector3 struck, Harm harm)
    {
        if (npc.HasDied || Vector3.Distance(npc.Place + Vector3.UnitY, struck) > Lag
            || npc.Mind is Watchman && !Watchman.MayFight(citizen))
            return;
        hit.Damage = (int)Math.Ceiling(harm.Amount);
        hit.IsExecutionHit = false;
        citizen.LastFight = Universe.Now;
        citizen.Scene.Show(npc, new SceneEvent { EnumType = SceneEventType.Hit, Hit = hit });
        Practise(citizen, harm);
        if (npc.Vitals.IsDead)
            Server.Features.Get<Neighbours>().FinishOff(npc, citizen, harm with { Hit = hit });
        else
            npc.Vitals.Hurt(harm with { Hit = hit });
    }

    /// <summary>Counts a shot that has hit somebody for the shooter's skill.</summary>
    void Practise(Citizen citizen, Harm harm)
    {
        if (harm.Kind == HarmKind.Shot)
            Server.Features.Get<Skills>().CountHit(citizen);
    }

    /// <summary>
    /// Tells whether nothing solid is between the gun and the target. A corner may be at a slightly different place on the client, so lines
    /// beside the direct one count too.
    /// </summary>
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

    /// <summary>Returns the damage, which decreases with the distance.</summary>
    static double DamageOf(WeaponProto weapon, float distance)
    {
        var range = Weapons.ValueOf(weapon, Property.Range, 100);
        return GunRules.DamageAt(distance, Weapons.ValueOf(weapon, Property.AttackDamage),
            Weapons.ValueOf(weapon, Property.WeakenDistance, range), range, Weapons.ValueOf(weapon, Property.MinDamageRatio, 1));
    }
}
