using Veyra.Protocol;
using Property = Veyra.Config.ConfigEnum.WeaponPropertyType;

namespace Veyra.Server.World;

/// <summary>
/// Lets a person of the city fight with a gun: looks for cover, leans out, shoots in bursts, and hides again. The first burst at a player
/// always misses.
/// </summary>
sealed class Gunfight(Npc body, Neighbours city, WeaponProto weapon)
{
    /// <summary>Maximum distance in metres at which the person can shoot.</summary>
    const float Range = 30;

    /// <summary>Maximum distance in metres to a cover.</summary>
    const float ToCover = 14;

    /// <summary>Distance in metres between the enemy and the end of a shot that misses.</summary>
    const float Beside = 0.6f;

    /// <summary>Distance in metres to a visible enemy within which a person without cover stands still and shoots.</summary>
    const float Near = 16;

    /// <summary>Minimum distance in metres between people who stand still to shoot.</summary>
    const float Apart = 1.6f;

    /// <summary>A person who can't see the enemy goes to a place at this distance from the enemy, in metres.</summary>
    const float Around = 5;

    /// <summary>Damage of a shot by a person of the city, as a share of the weapon's normal damage.</summary>
    const float Share = 0.2f;

    /// <summary>Maximum number of people who shoot at one enemy at the same time.</summary>
    const int AtOnce = 2;

    /// <summary>Seconds for a new magazine.</summary>
    const double Reload = 3;

    /// <summary>Distance in metres that the person must move before shooting again, after an obstacle has caught the bullets.</summary>
    const float Detour = 3;

    /// <summary>
    /// Distance in metres that the enemy must move before the person shoots again, after an obstacle has caught the bullets.
    /// </summary>
    const float Peep = 1;

    /// <summary>Number of this fighter. People who follow each other use it to choose different sides.</summary>
    readonly int number = city.CountFighter();

    Cover? cover;

    /// <summary>An obstacle that only clients know has caught bullets while the enemy and the person were at these places.</summary>
    (Foe Foe, Vector3 There, Vector3 Here)? covered;

    /// <summary>The player at whom the first burst was fired.</summary>
    Citizen? warned;

    /// <summary>Shots left in the current burst.</summary>
    int shots;

    /// <summary>Number of bursts since the person last saw the enemy.</summary>
    int blind;

    /// <summary>Number of shots fired from the current magazine.</summary>
    int fired;
    double nextBurst;
    bool isBehindCover, isBlind;

    /// <summary>True while the person lies on the ground, and can only shoot at enemies in sight.</summary>
    internal bool IsLying
    {
        get;
        set
        {
            field = value;
            cover = null;
            Lower();
        }
    }

    internal Foe? Foe { get; private set; }

    internal bool IsShooting => shots > 0;

    /// <summary>Position from which the person shoots.</summary>
    internal Vector3 Stand => isBehindCover ? cover!.Outside : body.Place;

    /// <summary>
    /// Called while there is an enemy. <paramref name="sees"/> is true if the person sees the enemy, <paramref name="sight"/> the range of
    /// sight in metres. In the dark that is short, so the person doesn't run far for cover.
    /// </summary>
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
        else if (IsLying)
        {
            if (now >= nextBurst && sees)
                Rise(now, foe, sees);
        }
        else if (isBehindCover && (blind > 1 || Vector3.Dot(Vector3.Normalize(foe.Place - body.Place), cover!.Towards) < 0.2f))
            Leave(foe);
        else if (!isBehindCover && body.IsGoing)
        {
            if (cover == null && sees && Vector3.Distance(foe.Place, body.Place) < Near
                && body.Scene!.Entities.Near<Npc>(body.Place, Apart).All(npc => npc == body))
                body.Halt();
        }
        else if (cover == null && body.Scene!.Terrain.FindCover(body.Place, foe.Place, MathF.Min(ToCover, sight / 2),
            one => Vector3.Distance(one.Place, foe.Place) is > Around and var far && far < sight
                && !IsCovered(foe, one.Outside) && Neighbours.IsFree(one, body)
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
        // People search from different sides, and go round obstacles that have caught their bullets.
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

    /// <summary>Leans out and begins a burst. If the person doesn't see the enemy, the gun is only held out of the cover.</summary>
    void Rise(double now, Foe foe, bool sees)
    {
        body.Halt();
        Face(foe);
        isBlind = !sees;
        body.Aim(foe, isBlind: isBlind);
        if (city.CountWhoShootAt(foe) >= AtOnce)
            nextBurst = now + 0.6;
        else
            shots = city.Random.Next(3, GunRules.LongestBurst + 1);
    }

    void Face(Foe foe)
    {
        if (!isBehindCover && !IsLying)
            body.Face(foe.Place);
    }

    void Pause(double now, bool sees)
    {
        blind = sees ? 0 : blind + 1;
        if (isBehindCover)
            body.Aim(null);
        (shots, nextBurst) = (0, now + 1 + city.Random.NextDouble());
        if (fired + GunRules.LongestBurst > Weapons.ValueOf(weapon, Property.BulletVolume, GunRules.LongestBurst))
            (fired, nextBurst) = (0, now + Reload);
        warned = Foe?.Player;
    }

    /// <summary>Fires one shot, which all clients nearby show. The server decides whether it hits.</summary>
    void Shoot(Foe foe, float sight)
    {
        Face(foe);
        if (foe.Player is { } player)
            player.LastFight = city.Now;
        var chest = foe.Place + Vector3.UnitY * (foe.HeightAt(city.Now) - 0.1f);
        fired++;
        var hits = !isBlind && (foe.Player == null || warned == foe.Player) && city.Random.NextSingle() < Chance(foe, sight);
        var across = new Vector3(chest.Z - body.Place.Z, 0, body.Place.X - chest.X);
        var side = across == default ? Vector3.UnitX : Vector3.Normalize(across);
        var aside = side * (city.Random.Next(2) == 0 ? Beside : -Beside);
        var aim = hits ? chest : chest + aside + Vector3.UnitY * city.Random.NextSingle() * 0.4f;
        body.Aim(foe, aim, isBlind);
        body.Scene!.Show(body, new SceneEvent
            { EnumType = SceneEventType.Shot, Shot = new ShotData { ShooterEntity = body.Entity, BulletNum = 1 } });
        if (!hits)
            return;
        var amount = Weapons.ValueOf(weapon, Property.AttackDamage, 20) * Share;
        var hit = new HitData
        {
            AttackEntity = body.Entity, TargetEntity = foe.Entity, HitType = HitKinds.Gun, WeaponId = weapon.WeaponId, BodyPart = 1,
            Damage = (int)amount,
            AttackerType = 1, FirePosition = Scene.Of(body.Place + Vector3.UnitY * 1.4f), HitPosition = Scene.Of(chest),
        };
        body.Scene.Show(body, new SceneEvent { EnumType = SceneEventType.Hit, Hit = hit });
        foe.Vitals.Hurt(new Harm(HarmKind.Shot, amount, body.Entity) { Hit = hit });
    }

    /// <summary>Returns the chance of a hit. It is lower for distant and running enemies, and in the dark.</summary>
    float Chance(Foe foe, float sight)
    {
        var far = Vector3.Distance(foe.Place, body.Place) / MathF.Min(50, sight * 2.2f);
        var pace = foe.Player?.Trail.Pace(city.Now) ?? 0;
        return Math.Clamp(0.7f - far - pace * 0.08f, 0.1f, 0.7f);
    }
}
