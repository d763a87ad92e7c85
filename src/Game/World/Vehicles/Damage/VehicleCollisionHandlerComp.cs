using Engine.Drawing;
using Engine.Physics;
using Veyra.Config;
using Contact = Engine.Physics.Contact;

namespace Veyra.World.Vehicles;

/// What a crash does. Whose player drives judges it and tells the server; everybody sees the sparks and the dents.
public sealed class VehicleCollisionHandlerComp : VehicleComp, IUpdate, IFixedUpdate
{
    /// Seconds: between two crashes that count, between two with the same vehicle, and between two scratches that spray sparks.
    const float CoolDown = 0.5f, SameVehicle = 3, BetweenScratches = 0.12f;

    const float LeastScratch = 2;

    /// Metres from the player within which sparks are worth it.
    const float SparksWithin = 10;

    /// A blow against people that nobody survives.
    const int Deadly = 10_000_000;

    /// <summary>Kilometres an hour below which no aircraft breaks up.</summary>
    const float SlowFlight = 60;

    /// <summary>Metres a second downwards that wheels and skids bear, also over the edge of a kerb. Whatever comes down harder hits the ground
    /// with its body.</summary>
    const float GearBears = 6;

    /// <summary>Metres of water above an aircraft's place in which it has met the sea.</summary>
    const float Splash = 0.2f;

    /// Kilometres an hour that a two-wheeler loses at once when it throws off who rides it.
    const float ThrowsOff = 20;
    const string Sparks = "Effects/Sparks.prefab";

    /// Metres around the body in which it meets people; they stand aside for it in the simulation.
    static readonly Vector3 reach = new(0.25f, 0.5f, 0.25f);

    static readonly int cars = Layers.Mask("NpcCar", "Car", "RemoteCar"), people = Layers.Mask("Player", "Npc", "Ped", "PlayerBones");

    readonly Dictionary<ulong, double> struck = [];
    readonly VehicleDamage dents = new();
    Bounds body;

    /// Its velocity at the beginning of this step.
    Vector3 before;

    double crashesAgainAt, scratchesAgainAt;

    /// Seconds for which the local player has been in it, while somebody else drives.
    float overPlayer;

    /// All that can hit somebody, as the vehicle sees it.
    internal Bounds Body => body;

    /// This client's player drives it.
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
        // A scrape counts with what goes into the wall, not along it.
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
        // Where players drive, the crash that is told of dents the same on all screens.
        if ((layer & OwnerVehicle.VehiclePrefabConfig.damageFilter) != 0 && !HasPlayer(OwnerVehicle) && (vehicle == null || !HasPlayer(vehicle)))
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

    /// A shot that hits a parked car sets off its alarm.
    public void HitByBullet()
    {
        if (!OwnerVehicle.VehicleEngineComp.engineRunning)
            AudioManager.PlayAlarmSound(OwnerVehicle.vehicleConfigId, OwnerVehicle.Object);
    }

    void IUpdate.OnUpdate(float dt) => dents.Update(OwnerVehicle);

    /// People don't stop a car, so it looks for them itself.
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
            if (Touches(ped) && ped is { Data.WantedStatusData: not { PassiveMode: true }, FsmComp.CurrentState: not PedCrashState { IsOnGround: false } })
                Strike(id, ped);
        foreach (var (id, npc) in MonsterManager.MonsterMap)
            if (Touches(npc) && npc.FsmComp?.CurrentState is { IsDown: false } and not HumanDodgeJumpOverCarState)
                Strike(id, npc);
    }

    /// Another player drives over this one. The driver's game says so; when that comes late, he falls without it.
    void FeelBlow()
    {
        const float late = 0.12f;
        if (OwnerVehicle.Driver is not PedController || !KnocksOver(OwnerVehicle.speed) || PlayerManager.Controller.Alive() is not { } player
            || player.Data?.WantedStatusData is { PassiveMode: true } || !Touches(player))
        {
            overPlayer = 0;
            return;
        }
        overPlayer += Time.StepLength;
        if (overPlayer > late && player.FsmComp.CurrentState is not CrashState)
            player.FsmComp.BeHit(new Protocol.CrashData { SelfEntity = OwnerVehicle.NetId, Speed = OwnerVehicle.speed,
                HashPosition = (player.Transform.Position + Vector3.UnitY - Vector3.Normalize(before)).ToNetVec3() });
    }

    /// Word of a blow comes late: who is in the vehicle by then would be carried along inside. Null for who isn't in it.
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

    /// Without a dent, as far as it was hit here.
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

    /// <summary>An aircraft hits the ground, the sea or a wall, at so many metres a second. Returns true if that is its end, which the
    /// server then tells to all.</summary>
    bool Shatters(Vector3 place, float speed)
    {
        if (before.Length() * 3.6f <= SlowFlight || OwnerVehicle.VehicleEngineComp.CurrentVehicleControl is not IAircraft craft || !craft.Hit(speed))
            return false;
        if (Time.Now < crashesAgainAt)
            return true;
        crashesAgainAt = Time.Now + CoolDown;
        PlayerManager.CollectLocalCrashData(new VehicleHashDamageInfo(OwnerVehicle.NetId, 0, CrashRules.Shattered, 0, place, speed, -1,
            OwnerVehicle.Transform.ToLocal(OnBody(place))));
        return true;
    }

    void Crash(in Contact contact, Vehicle? vehicle, float speed, bool isCar)
    {
        if (Time.Now < crashesAgainAt || vehicle != null && !CanStrike(vehicle.NetId, SameVehicle))
            return;
        var damage = DamageOf(speed, OwnerVehicle.Transform.ToLocal(contact.Point), OwnerVehicle.VehiclePrefabConfig);
        if (damage <= 0)
            return;
        crashesAgainAt = Time.Now + CoolDown;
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

    /// One that somebody else moves is like a wall here, and jumps when his news are late. It throws us no faster than he drives; in a
    /// crash, we both give way by half.
    void Tame(in Contact contact, Vehicle other, bool isCrash = false)
    {
        var body = OwnerVehicle.rb;
        if (!IsLocalVehicle() || !other.rb.IsKinematic)
            return;
        var (own, his) = (Vector3.Dot(before, contact.Normal), Vector3.Dot(other.Data?.VehicleStatus?.Speed ?? default, contact.Normal));
        var most = isCrash ? (own + his) / 2 : Math.Max(own, his);
        body.Velocity -= contact.Normal * Math.Max(Vector3.Dot(body.Velocity, contact.Normal) - most, 0);
    }

    /// The crash of another player, as his game has told of it.
    internal void Show(Protocol.CrashData crash)
    {
        if (IsLocalVehicle() || crash.CrashDirection is not { } place)
            return;
        VehicleManager.TryQuery(crash.TargetEntity, out var other);
        Show(OwnerVehicle.Transform.ToWorld(place.ToVec3()), other, crash.Speed, isCar: other != null);
    }

    /// Who drives the other one tells of that himself.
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

    /// What the vehicle does to a person. Its own driver never feels it.
    void Strike(ulong id, Controller person)
    {
        var victim = person.Transform;
        var row = ConfigLoader.CrashEventMap[CrashRules.PeopleRow];
        var speed = OwnerVehicle.speed;
        var damage = speed >= row.deathSpeed ? Deadly
            : speed >= row.minDamageSpeed ? row.minDamageSpeed + (speed - row.minDamageSpeed) * row.damagePerKmh : 0;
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
            (person as MonsterController)?.FsmComp.KnockOver(way * speed);
        SoundStrike(place, speed);
    }

    /// Whom he drives into hears it too, and who stands by. Kilometres an hour.
    internal void SoundStrike(Vector3 place, float speed)
    {
        var sounds = ConfigLoader.AudioVehicleMap.GetValueOrDefault(OwnerVehicle.vehicleConfigId);
        var way = OwnerVehicle.Transform.Forward;
        AudioManager.PlayCollisionSoundWithRtpc(sounds?.hitHumanSound, sounds?.rTPC_HitLevel, place, way, way * (speed / 3.6f));
    }

    /// Kilometres an hour.
    internal static bool KnocksOver(float speed) => speed >= ConfigLoader.CrashEventMap[CrashRules.PeopleRow].minDamageSpeed;

    /// On which side of him the vehicle is.
    static StrikeMode GetStrikeModeForVictim(Transform victim, Vector3 point)
    {
        var way = victim.DirectionToLocal(point - victim.Position);
        return MathF.Abs(way.Z) > MathF.Abs(way.X) ? way.Z > 0 ? StrikeMode.Forward : StrikeMode.Backward
            : way.X > 0 ? StrikeMode.Right : StrikeMode.Left;
    }

    /// And remembers it.
    bool CanStrike(ulong id, float seconds)
    {
        if (struck.TryGetValue(id, out var until) && Time.Now < until)
            return false;
        struck[id] = Time.Now + seconds;
        return true;
    }

    /// Metres a second, and where it was hit, as the vehicle sees it.
    internal static int DamageOf(float speed, Vector3 place, VehicleMonoConfigHolder setup)
    {
        var angle = MathF.Abs(MathF.Atan2(place.X, place.Z)) * Angles.ToDegrees;
        return (int)(CrashRules.DamageAt(speed) * CrashRules.ShareAt(angle, setup.frontCollisionAngleRange / 2, setup.frontDamageMultiplier,
            setup.sideDamageMultiplier, setup.rearDamageMultiplier));
    }

    /// At speed, the wall is met a little before it is there.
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
