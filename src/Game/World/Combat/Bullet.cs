using CitySim.Damage;
using CitySim.Weapons;
using Engine.Drawing;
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

    /// <summary>Difference between a <see cref="TargetType"/> and the material with the same name.</summary>
    const int Materials = TargetType.Default - (TargetType)AudioMaterialType.Default;

    /// <summary>Distance in metres that a bullet flies on behind the place of a hit, to leave the body.</summary>
    const float Through = 0.6f;

    static readonly ParabolicTraceConfig standard = new();

    /// <summary>Cached traces, by row of the table ThrowableObject.</summary>
    static readonly Dictionary<int, ParabolicTraceConfig> traces = [];

    readonly ThrowableMoveInfo flight = new();
    ParabolicTraceConfig trace = standard;
    int struck;
    Line line = null!;
    RidingEffects effects = null!;
    Controller? owner;
    Weapon? weapon;
    Vector3 muzzle, place, direction, later;
    float range, flown, straight;
    bool isFlying, hasPassed;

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
            traces[kind] = trace = LoaderManager.LoadAssetSync<ParabolicTraceConfig>(ConfigLoader.ThrowableObjectMap[kind].configPath)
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
        for (var left = trace.emissionSpeed * Time.Delta; isFlying && left > 0;)
        {
            var step = Math.Min(Math.Min(left, range - flown), straight);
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
        (flight.Position, flight.DeltaTime) = (place, step / trace.emissionSpeed);
        var next = trace.NextFrame(flight).Position;
        if (next != place)
            direction = Vector3.Normalize(next - place);
        flight.Duration += flight.DeltaTime;
        if (LineOfFire.Find(place, next, owner, out var met, trace.monitoringRadius, trace.Solid))
        {
            Arrive(met);
            return;
        }
        Whistle(next);
        place = next;
        flown += step;
        if (flown >= range)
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
        (later, straight) = (direction, float.PositiveInfinity);
        if (by is { } bend && bend != muzzle)
            (direction, straight) = (Vector3.Normalize(bend - muzzle), Vector3.Distance(bend, muzzle));
        (owner, weapon) = (gun.Owner, gun);
        (this.muzzle, place, this.direction) = (muzzle, muzzle, direction);
        (flight.OriginPosition, flight.OriginDirection, flight.Duration, struck) = (muzzle, this.direction, 0, 0);
        Transform.Position = muzzle;
        (range, flown, isFlying, hasPassed) = (Math.Min(gun.Gun.MaxDistance, trace.emissionSpeed * trace.lifeTime), 0, true, false);
        var head = owner.Transform.Position + Vector3.UnitY * HeadHeight;
        if (LineOfFire.Find(head, muzzle, owner, out var met, solid: trace.Solid))
        {
            Arrive(met);
            return;
        }
        line.Points[0] = muzzle;
        line.Points[1] = muzzle + direction * 1.5f;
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
        (owner, weapon) = (null, null);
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
                if (!ShowOwn((TargetType)(ConstDataManager.GetAudioMaterialType(surface.Collider.Object, surface.Point) + Materials),
                    surface.Point, surface.Normal))
                    BulletHits.Show(surface);
                if (isOwn && surface.Collider.Object.GetInParents<NetObject>() is { } thing && thing.HasComp<NetObjectDamageComp>())
                    Tell(met, thing.NetId);
            }
        }
        if (met.Surface != null || ++struck >= trace.maxHitCount)
            Release();
        else
            place = met.Place + direction * Through;
    }

    /// <summary>Shows and plays the hit as the trace's settings say. Returns false if they say nothing about this target.</summary>
    bool ShowOwn(TargetType target, Vector3 at, Vector3 normal)
    {
        if (trace.HitOf(target) is not { } hit)
            return false;
        if (hit.hitEffect != "")
            EffectManager.PlayWithAutoFree(hit.hitEffect, position: at, rotation: Angles.Looking(normal, Vector3.UnitY), limitNum: 10)
                .Forget();
        if (hit.hitAudio != "")
            AudioManager.Play3DAudioAtPos(hit.hitAudio, at);
        return true;
    }

    void HitBody(in Met met, Controller body, bool isOwn)
    {
        if (isOwn)
            Tell(met, body.NetId);
        // Targets that can't be hurt don't react; only the sound of the hit is played.
        if (isOwn && !Hostility.MayHurt(body))
        {
            BulletHits.HearBody(met.Place);
            return;
        }
        if (!ShowOwn(TargetType.Flesh, met.Place, -direction))
            BulletHits.ShowBody(met.Place, direction, met.Bone);
        if (!isOwn)
            return;
        FlinchComp.Show(body, direction, met.Part);
        EventManager.SendEvent(CombatEvents.HitOthers, met.Part);
    }

    void HitVehicle(in Met met, Vehicle vehicle, bool isOwn)
    {
        vehicle.VehicleCollisionHandlerComp.HitByBullet();
        if (BulletHits.OnVehicle(vehicle, muzzle, met.Place + direction, met.Surface!.Value)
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
            if (!BulletHits.TryShow(muzzle, met.Place))
                BulletHits.ShowMetal(met.Place, -direction);
            TellOfCover(met);
        }
        else
        {
            BulletHits.ShowBody(met.Place, direction);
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
