using CitySim.Damage;
using CitySim.Weapons;
using Engine.Drawing;
using Engine.Physics;
using Veyra.Config;
using Vehicle = Veyra.World.Vehicles.Vehicle;
using Property = Veyra.Config.ConfigEnum.WeaponPropertyType;

namespace Veyra.World.Combat;

/// <summary>
/// A bullet, shown as a short streak of light. Each client simulates the shots that it sees; only the shooter's client reports hits to the
/// server.
/// </summary>
public sealed class Bullet : Behaviour
{
    /// <summary>Length of the visible streak in metres.</summary>
    const float Streak = 5;

    /// <summary>Distance in metres from the player's head within which a passing bullet is heard.</summary>
    const float Whisper = 2;

    /// <summary>Height of a head above the feet in metres.</summary>
    const float HeadHeight = 1.5f;

    /// <summary>Distance in metres from the player within which an NPC's bullet counts as aimed at the player.</summary>
    const float Meant = 1.2f;

    /// <summary>Distance in metres that a bullet flies on behind the place of a hit, to leave the body.</summary>
    const float Through = 0.6f;

    /// <summary>Longest way in metres between two checks whether the bullet has left a character's shell.</summary>
    const float ShellStep = 1;

    /// <summary>Maximum number of extra effects of one kind at the same time.</summary>
    const int Extras = 20;

    static readonly ParabolicTraceConfig standard = new();
    static readonly Hit[] shells = new Hit[4];

    /// <summary>Cached traces, by row of the table ThrowableObject.</summary>
    internal static readonly Dictionary<int, ThrowableTraceConfig> traces = [];

    readonly ThrowableMoveInfo flight = new();
    ThrowableTraceConfig trace = standard;
    HomingTarget target;

    /// <summary>The shell of a character in which the bullet has been.</summary>
    Collider? entered;

    int struck;
    Line line = null!;
    RidingEffects effects = null!;
    Controller? owner;
    Weapon? weapon;
    Vector3 muzzle, place, direction, later;
    float range, flown, straight;
    bool isFlying, isHoming, hasPassed;

    internal static string? PathOf(int kind) => ConfigLoader.ThrowableObjectMap.GetValueOrDefault(kind) is { } row
        ? ConfigLoader.BulletPrefabsMap.GetValueOrDefault(row.prefabId)?.bulletPath : null;

    /// <summary>
    /// Fires a bullet from the muzzle. Obstacles between the shooter's head and the muzzle are hit at once. If <paramref name="by"/> is
    /// given, the bullet first flies to that point, then in the direction.
    /// </summary>
    internal static void Fire(RemoteWeapon gun, Vector3 muzzle, Vector3 direction, Vector3? by = null, int kind = 1)
    {
        if (ObjectPoolUtility.Instance.LoadGameObjectSync(PathOf(kind))?.Get<Bullet>() is not { } bullet)
            return;
        if (!traces.TryGetValue(kind, out var trace))
            traces[kind] = trace = LoaderManager.LoadAssetSync<ThrowableTraceConfig>(ConfigLoader.ThrowableObjectMap[kind].configPath)
                ?? standard;
        bullet.trace = trace;
        bullet.Launch(gun, muzzle, direction, by);
    }

    protected override void Awake()
    {
        effects = new RidingEffects(Transform);
        line = Get<Line>()!;
        line.Points.Add(default);
        line.Points.Add(default);
    }

    protected override void Update()
    {
        for (var left = trace.Speed * Time.Delta; isFlying && left > 0;)
        {
            var step = Math.Min(Math.Min(left, range - flown), trace.Outer == 0 ? straight : Math.Min(straight, ShellStep));
            left -= step;
            Fly(step);
        }
        if (!isFlying)
            return;
        Show();
        effects.Follow(trace.traceEffects, flight.Duration);
    }

    void Fly(float step)
    {
        (flight.Position, flight.DeltaTime) = (place, step / trace.Speed);
        flight.Duration += flight.DeltaTime;
        if (isHoming)
            flight.Target = target.Follow();
        (var next, flight.Rotation) = trace.NextFrame(flight);
        if (next != place)
            direction = Vector3.Normalize(next - place);
        if (trace.Outer != 0 && HasLeftShell(next))
        {
            Release();
            return;
        }
        if (LineOfFire.Find(place, next, owner, out var met, trace.monitoringRadius, trace.Solid))
        {
            Arrive(met);
            return;
        }
        Whistle(next);
        place = next;
        flown += step;
        if (flown >= range || isHoming && next == flight.Target)
        {
            Release();
            return;
        }
        if ((straight -= step) > 0)
            return;
        (direction, straight) = (later, float.PositiveInfinity);
        (flight.OriginPosition, flight.OriginDirection) = (place, direction);
    }

    void Launch(RemoteWeapon gun, Vector3 muzzle, Vector3 direction, Vector3? by)
    {
        var isInstant = gun.Gun.CfgInfo.bulletType == ConfigEnum.BulletType.InstantaneousBullet;
        (later, straight) = (direction, float.PositiveInfinity);
        if (by is { } bend && bend != muzzle)
        {
            // Bullets that fly straight join the line of sight on their way. All others fly directly to the point that the player aims at.
            var joins = !isInstant && trace is ParabolicTraceConfig;
            var first = joins ? bend : bend + direction * Vector3.Distance(bend, gun.Gun.RaycastDestinationPos);
            direction = Vector3.Normalize(first - muzzle);
            if (joins)
                straight = Vector3.Distance(bend, muzzle);
        }
        (owner, weapon) = (gun.Owner, gun);
        (this.muzzle, place, this.direction) = (muzzle, muzzle, direction);
        (struck, entered, isHoming) = (0, null, trace.IsHoming);
        flight.Launch(muzzle, direction);
        if (isHoming)
            target = new HomingTarget(by ?? muzzle, gun.Gun.RaycastDestinationPos, owner, trace);
        Transform.Position = muzzle;
        range = Math.Min(gun.Gun.MaxDistance, isInstant ? trace.instantaneousBulletInfo.maxDistance : trace.Speed * trace.lifeTime);
        (flown, isFlying, hasPassed) = (0, true, false);
        if (range <= 0)
        {
            Release();
            return;
        }
        var head = owner.Transform.Position + Vector3.UnitY * HeadHeight;
        if (LineOfFire.Find(head, muzzle, owner, out var met, solid: trace.Solid))
        {
            Arrive(met);
            return;
        }
        if (isInstant)
        {
            ArriveAtOnce(trace.instantaneousBulletInfo);
            return;
        }
        line.Points[0] = muzzle;
        line.Points[1] = muzzle + direction * 1.5f;
    }

    void ArriveAtOnce(InstantaneousBulletInfo shot)
    {
        if (LineOfFire.Find(muzzle, muzzle + direction * range, owner, out var met, solid: trace.Solid))
        {
            Draw(shot, muzzle, met.Place).Forget();
            Arrive(met);
        }
        if (isFlying)
            Release();

        static async Task Draw(InstantaneousBulletInfo shot, Vector3 from, Vector3 to)
        {
            var effect = await EffectManager.PlayWithFreeTime(shot.effectPath, shot.effectDuration);
            if (effect.Control?.Get<Line>() is not { } line)
                return;
            line.Points.Clear();
            line.Points.Add(from);
            line.Points.Add(to);
        }
    }

    /// <summary>
    /// Returns true if the bullet was in the shell of a character and isn't in any more on its way to <paramref name="next"/>.
    /// </summary>
    bool HasLeftShell(Vector3 next)
    {
        var way = next - place;
        var count = PhysicsWorld.SweepSphere(place, trace.monitoringRadius, way, shells, way.Length(), trace.Outer, TriggerRule.Ignore);
        foreach (ref readonly var shell in shells.AsSpan(0, count))
            if (shell.Collider.Object.GetInParents<Controller>() != owner)
            {
                entered ??= shell.Collider;
                return false;
            }
        return entered != null;
    }

    void Show()
    {
        line.Points[0] = place - direction * Math.Min(flown, Streak);
        line.Points[1] = place;
        // Effects that fly along are attached to the bullet.
        Transform.Position = place;
    }

    void Release()
    {
        isFlying = false;
        effects.End();
        if (trace.Inner != 0)
            entered.Alive()?.Object.GetInParents<Controller>()?.GetComp<ColliderOperateComp>()?.SetLayerCollidersActive(trace.Inner, false);
        (owner, weapon, entered) = (null, null, null);
        ObjectPoolUtility.Instance.Free(Object);
    }

    void Arrive(in Met met)
    {
        var isOwn = owner!.EntityType == EntityType.Player;
        if (met.Body is { } body)
            HitBody(met, body, isOwn);
        else if (!met.Streets.IsNone)
            HitStreets(met, isOwn);
        else if (met.Surface is { } surface)
        {
            if (isOwn)
                ShotFright.Miss(met.Place);
            if (surface.Collider.Object.GetInParents<IShootable>() is { } shootable)
                shootable.TakeBullet(surface, direction);
            else if (surface.Collider.Object.GetInParents<Vehicle>() is { } vehicle)
                HitVehicle(met, vehicle, isOwn);
            else
            {
                BulletHits.Show(surface, trace);
                if (isOwn && surface.Collider.Object.GetInParents<NetObject>() is { } thing && thing.HasComp<NetObjectDamageComp>())
                    Tell(met, thing.NetId);
            }
        }
        if (met.Surface != null || ++struck >= trace.maxHitCount)
            Release();
        else
        {
            place = met.Place + direction * Through;
            // A homing bullet doesn't return to the person or car that it has flown through.
            if (isHoming)
                (isHoming, flight.Target) = (false, place + direction * range);
        }
    }

    /// <summary>Shows and plays what the trace adds to hits of people. Passers-by have no object that it could follow.</summary>
    void ShowExtra(Controller? person, Vector3 at)
    {
        if (trace.extraHitConfigs.Find(static hit => hit.targetType == TargetType.Flesh) is not { } extra)
            return;
        if (extra.hitEffect != "")
            EffectManager.PlayWithAutoFree(extra.hitEffect, person?.Transform, person == null ? at : null, limitNum: Extras).Forget();
        if (extra.hitAudio != "" && person != null)
            AudioManager.Play3DAudioAt(extra.hitAudio, person.Object);
        else if (extra.hitAudio != "")
            AudioManager.Play3DAudioAtPos(extra.hitAudio, at);
    }

    void HitBody(in Met met, Controller body, bool isOwn)
    {
        if (isOwn)
            Tell(met, body.NetId);
        // Targets that can't be hurt don't react; only the sound of the hit is played.
        if (isOwn && !Hostility.MayHurt(body))
        {
            BulletHits.HearBody(met.Place, trace);
            return;
        }
        BulletHits.ShowBody(met.Place, direction, trace, met.Bone);
        ShowExtra(body, met.Place);
        if (!isOwn)
            return;
        FlinchComp.Show(body, direction, met.Part);
        EventManager.SendEvent(CombatEvents.HitOthers, met.Part);
    }

    void HitVehicle(in Met met, Vehicle vehicle, bool isOwn)
    {
        vehicle.VehicleCollisionHandlerComp?.HitByBullet();
        if (BulletHits.OnVehicle(vehicle, muzzle, met.Place + direction, met.Surface!.Value, trace)
            && LineOfFire.FindRider(vehicle, met.Place, direction, out var rider))
            HitBody(rider, rider.Body!, isOwn);
        else if (isOwn)
            Tell(met, vehicle.NetId);
    }

    /// <summary>
    /// Hits a pedestrian or traffic car, which exists only on this client. Only the local player's bullets count as the player's damage.
    /// </summary>
    void HitStreets(in Met met, bool isOwn)
    {
        var streets = DefaultWorldUtils.DefaultWorld!.System<BulletHitSystem>();
        if (streets.IsCar(met.Streets))
        {
            if (!BulletHits.TryShow(muzzle, met.Place, trace))
                BulletHits.ShowMetal(met.Place, -direction, trace);
            TellOfCover(met);
        }
        else
        {
            BulletHits.ShowBody(met.Place, direction, trace);
            ShowExtra(null, met.Place);
            if (isOwn)
                EventManager.SendEvent(CombatEvents.HitOthers, BodyPartType.Trunk);
        }
        streets.Hit(met.Streets, (int)MathF.Ceiling(Damage(Vector3.Distance(muzzle, met.Place))), met.Place, direction,
            isOwn ? FactionType.Player : FactionType.None);
    }

    void Tell(in Met met, ulong target) => PlayerManager.CollectLocalHitDamageInfo(new DamageInfo(owner!.NetId,
        owner is MonsterController ? AttackerType.Npc : AttackerType.Player, weapon!.CfgId,
        weapon.SlotIndex, muzzle, met.Place, HitKinds.Gun, target, (int)met.Part, (int)Vector3.Distance(muzzle, met.Place)));

    /// <summary>
    /// Tells the server that a traffic car has stopped an NPC's shot at the player, because the server doesn't know that car.
    /// </summary>
    void TellOfCover(in Met met)
    {
        if (owner is not MonsterController || PlayerManager.Controller.Alive() is not { } player)
            return;
        var away = player.Transform.Position + Vector3.UnitY - met.Place;
        var along = Vector3.Dot(away, direction);
        if (along > 0 && (away - direction * along).Length() < Meant)
            Tell(met, player.NetId);
    }

    /// <summary>Returns the damage, which decreases with the distance.</summary>
    float Damage(float distance)
    {
        var values = weapon!.Attribute;
        return GunRules.DamageAt(distance, values.GetValue(Property.AttackDamage, 10), values.GetValue(Property.WeakenDistance, range),
            range, values.GetValue(Property.MinDamageRatio, 1));
    }

    /// <summary>Plays the sound of another shooter's bullet that passes close to the player.</summary>
    void Whistle(Vector3 next)
    {
        if (hasPassed || owner!.EntityType == EntityType.Player || PlayerManager.PlayerTransform is not { } player)
            return;
        var ear = player.Position + Vector3.UnitY * HeadHeight;
        var near = place + direction * Math.Clamp(Vector3.Dot(ear - place, direction), 0, Vector3.Distance(place, next));
        if (Vector3.DistanceSquared(near, ear) > Whisper * Whisper)
            return;
        hasPassed = true;
        AudioManager.Play3DAudioAtPos("Weapon_PassesBy", near);
    }
}
