using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// The armed people of the city: whom they see, and what becomes of their shots. Whether one hits a player his own game says; whoever
/// stands still in the line of fire and never says so is hit all the same.
sealed class Guards(GameServer server) : Feature(server)
{
    /// The kind of a hit by a gun.
    const int Gun = 1;

    /// Metres above the soles, and from which they see at all.
    const float Eyes = 1.6f, Chest = 1.1f, Sight = 60;

    /// Seconds in which a hit may be told of, and after which it is missed.
    const double Late = 3, Patience = 10;

    /// Of what a player's weapon would take, and of the hits that somebody who stands still can't have avoided.
    const double Mercy = 0.5, Sure = 0.25;

    /// How many of them fire at one player at a time.
    const int MostAtOnce = 2;

    readonly List<Burst> bursts = [];

    /// Bullets that are on their way, of which each can hit once.
    sealed record Burst(Npc By, Citizen At, double Time, Vector3 Place)
    {
        internal int Left { get; set; }

        internal double Owed { get; set; }
    }

    internal override void Tick()
    {
        for (var i = bursts.Count - 1; i >= 0; i--)
        {
            var burst = bursts[i];
            if (Universe.Now - burst.Time < Patience)
                continue;
            bursts.RemoveAt(i);
            // What is left of a hit, chance decides.
            for (var hits = burst.Owed + Random.Shared.NextDouble(); hits >= 1; hits--)
                if (burst.By.Weapon is { } weapon && MayFight(burst.At))
                    burst.At.Vitals.Hurt(new Harm(HarmKind.Shot, Hits.DamageOf(weapon, Vector3.Distance(burst.By.Place, burst.Place)) * Mercy, burst.By.Entity));
        }
    }

    internal override void Leave(Citizen citizen) => bursts.RemoveAll(burst => burst.At == citizen);

    /// With a weapon of his own.
    internal void Arm(Npc guard)
    {
        if (guard.Kind.weaponList is [var weapon, ..] && Server.Tables.Weapon.ContainsKey(weapon))
            guard.Arm(Server.Features.Get<Weapons>().Make(weapon));
    }

    /// Whoever wants peace is left in peace.
    internal static bool MayFight(Citizen citizen) => !citizen.Vitals.IsDead && !citizen.IsPeaceful && citizen.State.WantedStatusInfo is not { PassiveMode: true };

    internal bool Sees(Npc guard, Citizen whom) => Sees(guard.Place, guard, whom);

    /// From another place than where he is.
    internal bool Sees(Vector3 from, Npc guard, Citizen whom) => whom.Scene == guard.Scene && whom.IsLoaded && whom.State.PersonStatus is not { HideEntity: > 0 }
        && Vector3.Distance(from, whom.Role.Place) < Sight && IsClear(from + Vector3.UnitY * Eyes, whom.Role.Place + Vector3.UnitY * Chest);

    /// Neither walls nor smoke.
    internal bool IsClear(Vector3 from, Vector3 to) => Server.Tables.CitySight.IsClear(from, to) && !Server.Features.Get<Throws>().IsSmoky(from, to);

    internal Citizen? FindIntruder(Npc guard, float metres)
    {
        foreach (var citizen in guard.Scene!.Citizens)
            if (Vector3.Distance(citizen.Role.Place, guard.Place) < metres && MayFight(citizen) && Sees(guard, citizen))
                return citizen;
        return null;
    }

    /// Not all at the same time.
    internal bool MayFire(Npc guard, Citizen at) =>
        guard.Scene!.Entities.Near<Npc>(guard.Place, Sight).Count(other => other != guard && other.IsAiming
            && other.State.AnimStateInfo!.FireTargetEntity == at.Entity) < MostAtOnce;

    /// All of the gang who are near.
    internal void Alarm(Npc guard, Citizen foe)
    {
        foreach (var other in guard.Scene!.Entities.Near<Npc>(guard.Place, 45))
            if (other.Mind is GuardMind mind)
                mind.Fight(foe);
    }

    /// Somebody fires. Those who hear him near the yard know what it means.
    internal void HearShot(Citizen by)
    {
        if (by.Scene == Universe.City && MayFight(by))
            foreach (var guard in by.Scene.Entities.Near<Npc>(by.Role.Place, 40))
                if (guard.Mind is GuardMind mind && Sees(guard, by))
                    mind.Fight(by);
    }

    /// Something breaks there: one of them goes and looks.
    internal void HearNoise(Scene scene, Vector3 place)
    {
        foreach (var guard in scene.Entities.Near<Npc>(place, 25).OrderBy(guard => Vector3.Distance(guard.Place, place)))
            if (guard.Mind is GuardMind mind && mind.Look(place))
                return;
    }

    internal void Fire(Npc by, Citizen at, int bullets, bool isAimedWell)
    {
        by.Scene!.Show(at, new SceneEvent { EnumType = SceneEventType.Shot, Shot = new ShotData { ShooterEntity = by.Entity, BulletNum = bullets } });
        bursts.Add(new Burst(by, at, Universe.Now, at.Role.Place)
        {
            Left = bullets, Owed = isAimedWell && at.Seat == null && at.Trail.IsStill(Universe.Now) ? bullets * Sure : 0,
        });
    }

    /// His own game has seen him hit. False when nobody has fired at him.
    internal bool Take(Citizen citizen, HitData hit)
    {
        if (hit.HitType != Gun || hit.TargetEntity != citizen.Entity || citizen.Scene.Entities.Find<Npc>(hit.AttackEntity) is not { Weapon: { } weapon } guard)
            return false;
        var burst = bursts.Find(burst => burst.By == guard && burst.Left > 0 && Universe.Now - burst.Time < Late);
        if (burst == null || citizen.Seat != null || !MayFight(citizen))
            return true;
        burst.Left--;
        burst.Owed = burst.At == citizen ? Math.Max(burst.Owed - 1, 0) : burst.Owed;
        var harm = new Harm(HarmKind.Shot, Hits.DamageOf(weapon, Vector3.Distance(guard.Place, citizen.Role.Place)) * Hits.ShareOf(hit.BodyPart) * Mercy,
            guard.Entity);
        hit.Damage = (int)Math.Ceiling(harm.Amount);
        hit.IsExecutionHit = false;
        citizen.LastFight = Universe.Now;
        citizen.Scene.Show(citizen, new SceneEvent { EnumType = SceneEventType.Hit, Hit = hit });
        citizen.Vitals.Hurt(harm);
        return true;
    }

    /// A player has hit one of them.
    internal void Hurt(Npc guard, Citizen by, Harm harm)
    {
        if (!MayFight(by))
            return;
        guard.Vitals.Hurt(harm);
        (guard.Mind as GuardMind)?.Suffer(by);
    }
}
