using Engine.Drawing;
using Engine.Physics;
using Veyra.Config;
using Contact = Engine.Physics.Contact;

namespace Veyra.World.Vehicles;

/// <summary>
/// Handles a vehicle's collisions. The client of its driver calculates the damage and reports it to the server; all clients show sparks and
/// dents.
/// </summary>
public sealed class VehicleCollisionHandlerComp : VehicleComp, IUpdate, IFixedUpdate
{
    /// <summary>Minimum number of seconds between two sprays of sparks.</summary>
    const float BetweenScratches = 0.12f;

    const float LeastScratch = 2;

    /// <summary>Distance in metres from the player within which sparks are shown.</summary>
    const float SparksWithin = 10;

    /// <summary>Damage that kills any person.</summary>
    const int Deadly = 10_000_000;

    /// <summary>Speed in kilometres per hour below which aircraft don't break up.</summary>
    const float SlowFlight = 60;

    /// <summary>Downward speed in metres per second that the landing gear can take. In harder landings the body hits the ground.</summary>
    const float GearBears = 6;

    /// <summary>Depth in metres below the surface from which an aircraft counts as having crashed into the water.</summary>
    const float Splash = 0.2f;

    /// <summary>Speed of a collision in kilometres per hour above which the rider of a two-wheeler is thrown off.</summary>
    const float ThrowsOff = 20;
    const string Sparks = "Effects/Sparks.prefab";

    /// <summary>Extra distance in metres around the body within which people are hit.</summary>
    static readonly Vector3 reach = new(0.25f, 0.5f, 0.25f);

    static readonly int cars = Layers.Mask("NpcCar", "Car", "RemoteCar"), people = Layers.Mask("Player", "Npc", "Ped", "PlayerBones");

    readonly Dictionary<ulong, double> struck = [];
    readonly VehicleDamage dents = new();
    Bounds body;

    /// <summary>Velocity at the start of this physics step.</summary>
    Vector3 before;

    double crashesAgainAt, scratchesAgainAt;

    /// <summary>Bounds of all damaging colliders in the vehicle's local space.</summary>
    internal Bounds Body => body;

    /// <summary>Returns true if the local player drives the vehicle.</summary>
    public bool IsLocalVehicle() => OwnerVehicle.Driver is { EntityType: EntityType.Player };

    public void CustomCollisionEnter(in Contact contact)
    {
        if (PlayerManager.PlayerTransform is null || OwnerVehicle.Alive() == null || contact.Other.Alive() is not { } other
            || IsAboard(other))
            return;
        var layer = 1 << other.Object.Layer;
        if ((layer & people) != 0)
            return;
        var vehicle = other.Body.Alive()?.Get<Vehicle>();
        var isWall = vehicle == null && (layer & (OwnerVehicle.VehiclePrefabConfig.wallLayerMask | cars)) != 0;
        if (!isWall && vehicle == null)
            return;
        if (vehicle != null)
            Tame(contact, vehicle);
        // Only the speed towards the wall counts, not along it.
        var speed = Math.Max(Vector3.Dot(contact.Velocity, contact.Normal), 0);
        if (OwnerVehicle.Kind.Flies && (!IsLocalVehicle() || before.Y > -GearBears && !CanHurt(contact.Own)
            || speed > CrashRules.Harmless && Shatters(contact.Point, contact.Velocity.Length())))
            return;
        if (speed > LeastScratch)
            SpraySparks(contact.Point);
        if (IsLocalVehicle() && CanHurt(contact.Own))
        {
            Crash(contact, vehicle, speed, isCar: vehicle != null || (layer & cars) != 0);
            if (OwnerVehicle.VehicleEngineComp.CurrentVehicleControl is MotorcycleControl && speed * 3.6f > ThrowsOff)
                PlayerManager.Controller!.EventComp.SendEvent(EntityEventId.MotorcycleCollisionEvent, speed * 3.6f);
        }
        // Collisions of players' vehicles are reported, so that all clients show the same dents.
        if ((layer & OwnerVehicle.VehiclePrefabConfig.damageFilter) != 0 && !HasPlayer(OwnerVehicle)
            && (vehicle == null || !HasPlayer(vehicle)))
            Dent(contact.Point, contact.Impulse.Length());
    }

    public void CustomCollisionStay(in Contact contact)
    {
        if (contact.Other.Alive()?.Body.Alive()?.Get<Vehicle>() is { } vehicle && vehicle != OwnerVehicle && OwnerVehicle.Alive() != null)
            Tame(contact, vehicle);
        if (Time.Now < scratchesAgainAt || OwnerVehicle.Alive() == null || contact.Other.Alive() is not { } other
            || OwnerVehicle.Kind.Flies && !CanHurt(contact.Own)
            || (1 << other.Object.Layer & OwnerVehicle.VehiclePrefabConfig.wallLayerMask & ~people) == 0
                || contact.Velocity.Length() < LeastScratch)
            return;
        scratchesAgainAt = Time.Now + BetweenScratches;
        SpraySparks(contact.Point);
    }

    public void CustomCollisionExit(Collider own, Collider other) { }

    /// <summary>Sets off the alarm of a parked car.</summary>
    public void HitByBullet()
    {
        if (!OwnerVehicle.VehicleEngineComp.engineRunning)
            AudioManager.PlayAlarmSound(OwnerVehicle.vehicleConfigId, OwnerVehicle.Object);
    }

    void IUpdate.OnUpdate(float dt) => dents.Update(OwnerVehicle);

    /// <summary>Finds people in front of the vehicle, because their colliders don't collide with it.</summary>
    void IFixedUpdate.OnFixedUpdate()
    {
        before = OwnerVehicle.rb.Velocity;
        if (!IsLocalVehicle())
            FeelBlow();
        if (!IsLocalVehicle() || OwnerVehicle.speed < LeastScratch)
            return;
        if (OwnerVehicle.Kind.Flies && before.Y < -CrashRules.Harmless
            && WaterDetectionComp.DepthAt(OwnerVehicle.Transform.Position) > Splash)
            Shatters(OwnerVehicle.Transform.Position, before.Length());
        VehicleProximity.Warn(OwnerVehicle);
        foreach (var (id, ped) in PedManager.PedList)
            if (Touches(ped)
                && ped is { Data.WantedStatusData: not { PassiveMode: true },
                    FsmComp.CurrentState: not PedCrashState { IsOnGround: false } })
                Strike(id, ped);
        foreach (var (id, npc) in MonsterManager.MonsterMap)
            if (Touches(npc) && npc.FsmComp?.CurrentState is { IsDown: false } and not HumanDodgeJumpOverCarState)
                Strike(id, npc);
    }

    /// <summary>
    /// Knocks the local player over when another player's vehicle touches them, without waiting for that driver's report: meanwhile they
    /// would stand inside the vehicle.
    /// </summary>
    void FeelBlow()
    {
        if (OwnerVehicle.Driver is PedController && KnocksOver(OwnerVehicle.speed) && PlayerManager.Controller.Alive() is { } player
            && player.FsmComp.CurrentState is not CrashState && player.Data?.WantedStatusData is not { PassiveMode: true }
            && Touches(player))
            player.FsmComp.BeHit(new Protocol.CrashData { SelfEntity = OwnerVehicle.NetId, Speed = OwnerVehicle.speed,
                HashPosition = (player.Transform.Position + Vector3.UnitY - Vector3.Normalize(before)).ToNetVec3() });
    }

    /// <summary>
    /// Returns the place in front of the vehicle for a victim who is inside its bounds, because the hit was reported late. Null if the
    /// victim is outside.
    /// </summary>
    internal Vector3? FindPlaceBefore(Vector3 struck)
    {
        const float room = 0.4f;
        if (!IsOver(struck))
            return null;
        var place = OwnerVehicle.Transform.ToLocal(struck);
        var isForward = Vector3.Dot(OwnerVehicle.rb.Velocity, OwnerVehicle.Transform.Forward) >= 0;
        return OwnerVehicle.Transform.ToWorld(place with { Z = isForward ? body.Max.Z + room : body.Min.Z - room });
    }

    bool Touches(Controller person) => person.Alive() != null
        && Vector3.DistanceSquared(person.Transform.Position, OwnerVehicle.Transform.Position) <= 36
        && IsOver(person.Transform.Position)
        && !OwnerVehicle.SeatComp.IsEntityAMemberOfVehicle(person);

    bool IsOver(Vector3 feet) =>
        new Bounds(body.Min - reach, body.Max + reach).Contains(OwnerVehicle.Transform.ToLocal(feet + Vector3.UnitY * 0.5f));

    /// <summary>Removes all dents that this client shows.</summary>
    public void Mend()
    {
        dents.Restore();
        OwnerVehicle.VehicleAppearanceComp.IsDamaged = false;
    }

    protected override void OnAdd(ICompOwner owner)
    {
        base.OnAdd(owner);
        body = Bounds.Empty;
        foreach (var collider in OwnerVehicle.VehiclePrefabConfig.damageColliders)
            if (collider is BoxCollider box)
                body = body.With(Bounds.Around(box.Center, box.Size));
    }

    protected override void OnClear()
    {
        dents.Restore();
        struck.Clear();
        base.OnClear();
    }

    /// <summary>
    /// Checks whether an aircraft is destroyed by an impact at this speed in metres per second. If so, reports it to the server and returns
    /// true.
    /// </summary>
    bool Shatters(Vector3 place, float speed)
    {
        if (before.Length() * 3.6f <= SlowFlight || OwnerVehicle.VehicleEngineComp.CurrentVehicleControl is not IAircraft craft
            || !craft.Hit(speed))
            return false;
        if (Time.Now < crashesAgainAt)
            return true;
        crashesAgainAt = Time.Now + CrashRules.Pause;
        PlayerManager.CollectLocalCrashData(new VehicleHashDamageInfo(OwnerVehicle.NetId, 0, CrashRules.Shattered, 0, place, speed, -1,
            OwnerVehicle.Transform.ToLocal(OnBody(place))));
        return true;
    }

    void Crash(in Contact contact, Vehicle? vehicle, float speed, bool isCar)
    {
        if (Time.Now < crashesAgainAt || vehicle != null && !CanStrike(vehicle.NetId, CrashRules.PauseOfPair))
            return;
        var damage = DamageOf(speed, OwnerVehicle.Transform.ToLocal(contact.Point), OwnerVehicle.VehiclePrefabConfig);
        if (damage <= 0)
            return;
        crashesAgainAt = Time.Now + CrashRules.Pause;
        if (vehicle != null)
        {
            vehicle.VehicleNetTransformComp.Push(contact.Normal * (speed / -2));
            Tame(contact, vehicle, isCrash: true);
        }
        if (isCar)
            OwnerVehicle.VehicleStuntComp.OnVehicleCollisionWithVehicle();
        PlayerManager.CollectLocalCrashData(new VehicleHashDamageInfo(OwnerVehicle.NetId, vehicle?.NetId ?? 0, damage, vehicle == null ? 0
            : damage,
            contact.Point, speed, -1, OwnerVehicle.Transform.ToLocal(OnBody(contact.Point))));
        Show(contact.Point, vehicle, speed, isCar);
    }

    /// <summary>
    /// Limits the speed that the player's vehicle gains from a vehicle of another client, which can jump in position. In a collision both
    /// give way by half.
    /// </summary>
    void Tame(in Contact contact, Vehicle other, bool isCrash = false)
    {
        var body = OwnerVehicle.rb;
        if (!IsLocalVehicle() || !other.rb.IsKinematic)
            return;
        var (own, met) = (Vector3.Dot(before, contact.Normal), Vector3.Dot(other.Data?.VehicleStatus?.Speed ?? default, contact.Normal));
        var most = isCrash ? (own + met) / 2 : Math.Max(own, met);
        body.Velocity -= contact.Normal * Math.Max(Vector3.Dot(body.Velocity, contact.Normal) - most, 0);
    }

    /// <summary>Shows a collision that another player's client has reported.</summary>
    internal void Show(Protocol.CrashData crash)
    {
        if (IsLocalVehicle() || crash.CrashDirection is not { } place)
            return;
        VehicleManager.TryQuery(crash.TargetEntity, out var other);
        Show(OwnerVehicle.Transform.ToWorld(place.ToVec3()), other, crash.Speed, isCar: other != null);
    }

    /// <summary>Shows the dents and plays the sound. Another player's vehicle is only dented by that player's own report.</summary>
    void Show(Vector3 place, Vehicle? other, float speed, bool isCar)
    {
        var strength = speed * OwnerVehicle.rb.Mass * (other == null ? 1 : 0.5f);
        Dent(place, strength);
        if (other != null && !HasPlayer(other))
            other.VehicleCollisionHandlerComp.Dent(place, strength);
        var sounds = ConfigLoader.AudioVehicleMap.GetValueOrDefault(OwnerVehicle.vehicleConfigId);
        var way = Vector3.Normalize(OwnerVehicle.Transform.Position - place);
        AudioManager.PlayCollisionSoundWithRtpc(isCar || speed > CrashRules.Worst / 4 ? sounds?.hitVehicleSound : sounds?.hitDefaultSound,
            sounds?.rTPC_HitLevel, place, way, way * speed);
    }

    void Dent(Vector3 place, float strength)
    {
        if (OwnerVehicle.VehiclePrefabConfig.useDamage)
            dents.OnCollision(OnBody(place), strength);
    }

    static bool HasPlayer(Vehicle vehicle) => vehicle.Driver is { EntityType: EntityType.Player or EntityType.Ped };

    /// <summary>Hits a person with the vehicle and reports the damage.</summary>
    void Strike(ulong id, Controller person)
    {
        var victim = person.Transform;
        var row = ConfigLoader.CrashEventMap[CrashRules.PeopleRow];
        var speed = OwnerVehicle.speed;
        var damage = Math.Min(CrashRules.HarmOfHit(row, speed), Deadly);
        if (damage <= 0.1f || !CanStrike(id, row.coolDown))
            return;
        var way = Vector3.Normalize(OwnerVehicle.rb.Velocity);
        var place = victim.Position + Vector3.UnitY - way;
        PlayerManager.CollectLocalCrashData(new VehicleHashDamageInfo(OwnerVehicle.NetId, id, 0, (int)damage, place, speed,
            (int)GetStrikeModeForVictim(victim, OwnerVehicle.Transform.Position), way));
        if (PlayerManager.Controller.Alive()?.GetComp<CombatComp>() is { InPeace: true })
            EventManager.SendEvent(PlayerEvents.RefuseDamageInPeace);
        if (person is PedController ped)
            ped.Strike(OwnerVehicle.Transform, way, speed);
        else
            (person as MonsterController)?.FsmComp.KnockOver(way * speed, WayBeside(victim.Position));
        SoundStrike(place, speed);
    }

    /// <summary>Returns the shortest way from a place in front of the vehicle to one beside its path.</summary>
    Vector3 WayBeside(Vector3 place)
    {
        const float room = 0.5f;
        var side = OwnerVehicle.Transform.ToLocal(place).X;
        return OwnerVehicle.Transform.Right * (MathF.CopySign(MathF.Max(body.Max.X + room, MathF.Abs(side)), side) - side);
    }

    /// <summary>Plays the sound of hitting a person. The speed is in kilometres per hour.</summary>
    internal void SoundStrike(Vector3 place, float speed)
    {
        var sounds = ConfigLoader.AudioVehicleMap.GetValueOrDefault(OwnerVehicle.vehicleConfigId);
        var way = OwnerVehicle.Transform.Forward;
        AudioManager.PlayCollisionSoundWithRtpc(sounds?.hitHumanSound, sounds?.rTPC_HitLevel, place, way, way * (speed / 3.6f));
    }

    /// <summary>Returns true if a vehicle at this speed, in kilometres per hour, knocks people over.</summary>
    internal static bool KnocksOver(float speed) => speed >= ConfigLoader.CrashEventMap[CrashRules.PeopleRow].minDamageSpeed;

    /// <summary>Returns the side of the victim on which the vehicle is.</summary>
    static StrikeMode GetStrikeModeForVictim(Transform victim, Vector3 point)
    {
        var way = victim.DirectionToLocal(point - victim.Position);
        return MathF.Abs(way.Z) > MathF.Abs(way.X) ? way.Z > 0 ? StrikeMode.Forward : StrikeMode.Backward
            : way.X > 0 ? StrikeMode.Right : StrikeMode.Left;
    }

    /// <summary>
    /// Returns false if the target was hit a moment ago. Otherwise returns true and ignores further hits on the target for this many
    /// seconds.
    /// </summary>
    bool CanStrike(ulong id, float seconds)
    {
        if (struck.TryGetValue(id, out var until) && Time.Now < until)
            return false;
        struck[id] = Time.Now + seconds;
        return true;
    }

    /// <summary>Returns the damage of a collision. The speed is in metres per second, the place is in the vehicle's local space.</summary>
    internal static int DamageOf(float speed, Vector3 place, VehicleMonoConfigHolder setup)
    {
        var angle = MathF.Abs(MathF.Atan2(place.X, place.Z)) * Angles.ToDegrees;
        return (int)(CrashRules.DamageAt(speed) * CrashRules.ShareAt(angle, setup.frontCollisionAngleRange / 2, setup.frontDamageMultiplier,
            setup.sideDamageMultiplier, setup.rearDamageMultiplier));
    }

    /// <summary>Returns the nearest point on the vehicle, because at high speed the contact is reported slightly ahead of it.</summary>
    Vector3 OnBody(Vector3 point) => body.IsEmpty ? point
        : OwnerVehicle.Transform.ToWorld(Vector3.Clamp(OwnerVehicle.Transform.ToLocal(point), body.Min, body.Max));

    bool CanHurt(Collider own)
    {
        var colliders = OwnerVehicle.VehiclePrefabConfig.damageColliders;
        return colliders.Length == 0 || Array.IndexOf(colliders, own) >= 0;
    }

    bool IsAboard(Collider other) => ReferenceEquals(other.Body, OwnerVehicle.rb) || other.Transform.Object.GetInParents<Vehicle>() ==
        OwnerVehicle;

    static void SpraySparks(Vector3 place)
    {
        if (PlayerManager.PlayerTransform is { } player && Vector3.DistanceSquared(player.Position, place) < SparksWithin * SparksWithin)
            EffectManager.PlayWithAutoFree(Sparks, position: place, limitNum: 5).Forget();
    }
}
