using Veyra.Protocol;
using Property = Veyra.Config.ConfigEnum.WeaponPropertyType;

namespace Veyra.Server.World;

/// Fights with a gun: looks for cover, leans out of it, shoots in bursts, and hides again. The first burst always passes by.
sealed class Gunfight(Npc body, Neighbours city, WeaponProto weapon)
{
    /// Metres: to who is near enough to be hit, to the next cover, and beside whom the first shots pass.
    const float Range = 30, ToCover = 14, Beside = 0.6f;

    /// From where he comes no closer to whom he sees, to the others who stand there, and to whom he looks for.
    const float Near = 16, Apart = 1.6f, Around = 5;

    /// Of what the gun takes in a player's hand, and how many may shoot at one player at once.
    const float Share = 0.2f;
    const int AtOnce = 2;

    /// <summary>Rounds of the longest burst, and seconds for a new magazine when there aren't so many left.</summary>
    const int Longest = 5;
    const double Reload = 3;

    /// Metres that either moves until one looks past what covered the other one.
    const float Detour = 3, Peep = 1;

    /// <summary>Counts all who fight, so that those who come one after the other take different sides.</summary>
    readonly int number = city.CountFighter();

    Cover? cover;
    (Foe Foe, Vector3 There, Vector3 Here)? covered;
    Citizen? warned;
    int shots, blind, fired;
    double nextBurst;
    bool isBehindCover, isBlind;

    internal Foe? Foe { get; private set; }

    internal bool IsShooting => shots > 0;

    /// Where his feet are when he shoots.
    internal Vector3 Stand => isBehindCover ? cover!.Outside : body.Place;

    /// He sees him, or did so a moment ago. From farther away than so many metres he sees nobody: in the dark he doesn't run far for cover.
    internal void Go(double now, Foe foe, bool sees, float sight)
    {
        if (Foe != foe)
        {
            (Foe, cover) = (foe, null);
            nextBurst = Math.Max(nextBurst, now + 1);
        }
        if (shots > 0)
        {
            isBlind &= !sees;
            if (sees || isBlind)
                Shoot(foe, sight);
            if (--shots == 0 || !sees && !isBlind)
                Pause(now, sees);
        }
        else if (isBehindCover && (blind > 1 || Vector3.Dot(Vector3.Normalize(foe.Place - body.Place), cover!.Towards) < 0.2f))
            Leave(foe);
        else if (!isBehindCover && body.IsGoing)
        {
            if (cover == null && sees && Vector3.Distance(foe.Place, body.Place) < Near && body.Scene!.Entities.Near<Npc>(body.Place, Apart).All(npc => npc == body))
                body.Halt();
        }
        else if (cover == null && body.Scene!.Terrain.FindCover(body.Place, foe.Place, MathF.Min(ToCover, sight / 2),
            one => Vector3.Distance(one.Place, foe.Place) is > Around and var far && far < sight && !IsCovered(foe, one.Outside) && Neighbours.IsFree(one, body)
                && city.Sees(body.Scene, one.Outside, foe.Place, foe.HeightAt(city.Now))) is { } found)
            body.Go((cover = found).Place, runs: true);
        else if (!isBehindCover && cover != null && Vector3.Distance(cover.Place, body.Place) < 0.5f)
            Duck();
        else if (now >= nextBurst && (sees || isBehindCover))
            Rise(now, foe, sees);
        else if (!sees && !isBehindCover || Vector3.Distance(foe.Place, body.Place) > Range)
            Leave(foe);
    }

    internal void Lose(Foe foe) => covered = (foe, foe.Place, Stand);

    internal bool IsCovered(Foe foe, Vector3 from) => covered is { } then && then.Foe == foe
        && Vector3.Distance(then.There, foe.Place) < Peep && Vector3.Distance(then.Here, from) < Detour;

    internal void End()
    {
        if (Foe == null)
            return;
        (Foe, cover, shots) = (null, null, 0);
        Lower();
    }

    void Leave(Foe foe)
    {
        // Each from another side, and round whatever catches his bullets.
        var side = IsCovered(foe, Stand) ? number % 2 == 0 ? 80 : -80 : (number % 5 - 2) * 30;
        Lower();
        (cover, blind) = (null, 0);
        var away = Vector3.Normalize((body.Place - foe.Place) with { Y = 0 } + new Vector3(0.01f, 0, 0)) * Around;
        var beside = foe.Place + Vector3.Transform(away, Angles.ToRotation(new Vector3(0, side, 0)));
        body.Go(Vector3.Distance(beside, body.Place) > Apart ? beside : foe.Place, runs: true);
    }

    void Duck()
    {
        isBehindCover = true;
        body.Aim(null);
        body.Take(NpcState.Shelter, cover!.ToProto());
    }

    void Lower()
    {
        if (isBehindCover)
            body.Take(NpcState.Stand);
        isBehindCover = false;
        body.Aim(null);
    }

    /// <summary>At somebody whom he doesn't see he fires blindly.</summary>
    void Rise(double now, Foe foe, bool sees)
    {
        body.Halt();
        if (!isBehindCover)
            body.Face(foe.Place);
        isBlind = !sees;
        body.Aim(foe, isBlind: isBlind);
        if (city.CountWhoShootAt(foe) >= AtOnce)
            nextBurst = now + 0.6;
        else
            shots = city.Random.Next(3, Longest + 1);
    }

    void Pause(double now, bool sees)
    {
        blind = sees ? 0 : blind + 1;
        if (isBehindCover)
            body.Aim(null);
        (shots, nextBurst) = (0, now + 1 + city.Random.NextDouble());
        if (fired + Longest > Weapons.ValueOf(weapon, Property.BulletVolume, Longest))
            (fired, nextBurst) = (0, now + Reload);
        warned = Foe?.Player;
    }

    /// All who see him hear the shot. Whether it hits is found out here, since he aims here.
    void Shoot(Foe foe, float sight)
    {
        if (!isBehindCover)
            body.Face(foe.Place);
        if (foe.Player is { } player)
            player.LastFight = city.Now;
        var chest = foe.Place + Vector3.UnitY * (foe.HeightAt(city.Now) - 0.1f);
        fired++;
        var hits = !isBlind && (foe.Player == null || warned == foe.Player) && city.Random.NextSingle() < Chance(foe, sight);
        var across = new Vector3(chest.Z - body.Place.Z, 0, body.Place.X - chest.X);
        var side = across == default ? Vector3.UnitX : Vector3.Normalize(across);
        var aim = hits ? chest : chest + side * (city.Random.Next(2) == 0 ? Beside : -Beside) + Vector3.UnitY * city.Random.NextSingle() * 0.4f;
        body.Aim(foe, aim, isBlind);
        body.Scene!.Show(body, new SceneEvent
            { EnumType = SceneEventType.Shot, Shot = new ShotData { ShooterEntity = body.Entity, BulletNum = 1 } });
        if (!hits)
            return;
        var amount = Weapons.ValueOf(weapon, Property.AttackDamage, 20) * Share;
        body.Scene.Show(body, new SceneEvent
        {
            EnumType = SceneEventType.Hit, Hit = new HitData
            {
                AttackEntity = body.Entity, TargetEntity = foe.Entity, HitType = HitKinds.Gun, WeaponId = weapon.WeaponId, BodyPart = 1,
                Damage = (int)amount,
                AttackerType = 1, FirePosition = Scene.Of(body.Place + Vector3.UnitY * 1.4f), HitPosition = Scene.Of(chest),
            },
        });
        foe.Vitals.Hurt(new Harm(HarmKind.Shot, amount, body.Entity));
    }

    /// Less from afar, the more so in the dark, and against who runs.
    float Chance(Foe foe, float sight) => Math.Clamp(0.7f - Vector3.Distance(foe.Place, body.Place) / MathF.Min(50, sight * 2.2f) - (foe.Player?.Trail.Pace(city.Now) ?? 0) * 0.08f, 0.1f, 0.7f);
}
