using CitySim.Bridge;
using CitySim.Crowd;
using CitySim.Crowd.Bodies;
using CitySim.Crowd.Fear;
using CitySim.Damage;
using CitySim.Npcs;
using CitySim.Weapons;

namespace CitySim.Police;

/// Officers get out where the player has stopped, run up to him and arrest him. Whoever runs on is shot at. An officer whose car burns
/// goes on without it.
[UpdateIn<FrameEndGroup>, After<PedestrianMovementSystem>, Before<NpcInputSystem>]
public sealed class ChaserOfficerSystem : GameSystem
{
    /// Metres a second, and metres from the player at which he is caught, after so many seconds.
    const float Pace = 4.8f, Reach = 2.4f;
    const double Caught = 3;

    /// Metres a second up to which somebody can be held.
    const float Slow = 2.5f;

    /// Metres from which an officer runs back to his car, and from which he gives up who has none, or is in it again.
    const float LeftBehind = 16, Lost = 60;

    /// Metres to the player, who may get out of his car just where somebody stands.
    const float ArmsLength = 0.9f;

    /// And to the sides of cars, where their doors are.
    const float BesideCar = 0.3f;

    /// Points that bullets take from, and seconds for which somebody lies there.
    const int Health = 30;
    const double Lies = 5;

    /// Metres beside the car where its door is, and from there to who gets in.
    static readonly Vector3 door = new(-1.5f, 0, 0.2f);
    const float AtDoor = 0.6f;

    readonly List<Entity> back = [], gone = [];
    ChaserController chase = null!;
    Query officers = null!, fallen = null!, player = null!;

    protected override void OnCreate()
    {
        chase = World.System<ChaserController>();
        officers = Query().All<ChaserOfficer, NpcTargetComponent, LocalTransform, AliveTag>();
        player = Query().All<PlayerTag, LocalTransform>();
        fallen = Query().All<ChaserOfficer, LocalTransform, HealthComponent>().Disabled<AliveTag>();
    }

    protected override void OnUpdate()
    {
        foreach (var car in chase.Cars)
            if (car is { State: ChaseState.Stop, IsManned: true } && car.Car.Speed < 0.5f && (chase.IsChasing || car.IsBurning)
                && World.CountOf<Config<CrowdCatalogue>>() > 0)
                GetOut(car);
        var isCaught = false;
        foreach (var rows in officers)
            foreach (var i in rows)
            {
                StepBack(ref rows.Write<LocalTransform>()[i].Position);
                if (!Decide(ref rows.Write<ChaserOfficer>()[i], ref rows.Write<NpcTargetComponent>()[i],
                    rows.Read<LocalTransform>()[i].Position, ref isCaught))
                    back.Add(rows.Entities[i]);
            }
        foreach (var rows in fallen)
            foreach (var i in rows)
                if (!Lie(rows.Entities[i], ref rows.Write<ChaserOfficer>()[i], rows.Read<HealthComponent>()[i]))
                    gone.Add(rows.Entities[i]);
        foreach (var officer in back)
        {
            if (World.Read<ChaserOfficer>(officer).Car is { } car)
                car.IsManned = true;
            World.Destroy(officer);
        }
        foreach (var officer in gone)
            World.Destroy(officer);
        back.Clear();
        gone.Clear();
        if (!isCaught || !chase.IsChasing)
            return;
        chase.StopChasing();
        MetrovaEvent.SendEvent(CityEvents.PlayerCaught);
    }

    /// Somebody takes the patrol car from him.
    internal void LeaveBehind(in LocalTransform car) =>
        Make(null, new LocalTransform(car.Position + Vector3.Transform(door, car.Rotation), car.Rotation), chase.MakeWeapon());

    void GetOut(ChasingCarBehaviour car)
    {
        car.IsManned = false;
        Make(car, new LocalTransform(car.Car.Transform.ToWorld(door), car.Car.Transform.Rotation), car.Weapon);
    }

    void Make(ChasingCarBehaviour? car, in LocalTransform place, Weapon weapon)
    {
        var officer = World.Create();
        World.Add(officer, new ChaserOfficer(car));
        World.Add(officer, place);
        World.Add(officer, new NpcMovementComponent(Pace));
        World.Add<NpcTargetComponent>(officer);
        World.Add<InputComponent>(officer);
        World.Add(officer, new WeaponComponent(weapon));
        World.Add(officer, World.Config<CrowdCatalogue>().OfficerLook(World.Random));
        World.Add<AnimationStateComponent>(officer);
        World.Add<GPUSkinTag>(officer);
        World.Add<CustomMovementTag>(officer);
        World.Switch<CustomMovementTag>(officer, false);
        World.Add<AliveTag>(officer);
        World.Add(officer, new HealthComponent(Health));
        World.Add(officer, new NpcTypeComponent(NpcType.Npc));
    }

    void StepBack(ref Vector3 place)
    {
        foreach (var car in CarMarker.Running)
            if (car.Touches(place, BesideCar))
            {
                var aside = car.Transform.ToLocal(place).X - car.Center.X;
                var missing = car.Size.X / 2 + BesideCar - MathF.Abs(aside);
                place += car.Transform.Right * ((aside > 0 ? 1 : -1) * MathF.Min(missing, 2 * Pace * Time.Delta));
            }
        if (player.IsEmpty)
            return;
        var way = (place - World.Read<LocalTransform>(player.First).Position) with { Y = 0 };
        if (way.Length() is var away and < ArmsLength and > 0.01f)
            place += way / away * MathF.Min(ArmsLength - away, Pace * Time.Delta);
    }

    /// False when he is in his car again, or when somebody without one is out of sight.
    bool Decide(ref ChaserOfficer officer, ref NpcTargetComponent target, Vector3 place, ref bool isCaught)
    {
        var hunted = chase.Target;
        var away = Vector3.Distance(place, hunted.Position);
        var car = officer.Car is { IsBurning: false } own ? own.Car.Alive() : null;
        var isAfterHim = chase.IsChasing && (away < LeftBehind || hunted.Speed < 2 && away < LeftBehind * 2 || car == null && away < Lost);
        target.MovementTargetPosition = isAfterHim ? hunted.Position : car?.Transform.ToWorld(door);
        target.AchieveDistance = isAfterHim ? Reach * 0.8f : AtDoor / 2;
        target.ShootingTargetPosition = chase.MayShoot && away < ChaserShootingSystem.Distance ? chase.AimFrom(place) : null;
        var isNear = isAfterHim && chase.MayArrest && away < Reach && hunted.Speed < Slow;
        officer.ReachedAt = isNear ? Math.Min(officer.ReachedAt, Time.Now) : double.MaxValue;
        isCaught |= Time.Now - officer.ReachedAt > Caught;
        // Far away, nobody sees him run back to his car.
        var isThere = PoolEntitySystem.IsSeen(place) || car != null && away < Lost;
        return isAfterHim
            || isThere && (car == null || Vector3.Distance(place, car.Transform.ToWorld(door) with { Y = place.Y }) > AtDoor);
    }

    /// False when nobody would miss him any more.
    bool Lie(Entity officer, ref ChaserOfficer known, in HealthComponent health)
    {
        var place = World.Read<LocalTransform>(officer).Position;
        if (known.LiesUntil > 0)
        {
            if (!World.IsOn<CustomMovementTag>(officer))
                World.System<PedestrianMovementSystem>().Poses?.Advance(ref World.Write<AnimationStateComponent>(officer),
                    World.Read<PedestrianSkinComponent>(officer).Figure, CrowdMove.Fall, 0, Time.Delta);
            return Time.Now < known.LiesUntil || PoolEntitySystem.IsSeen(place);
        }
        known.LiesUntil = Time.Now + Lies;
        World.System<PedestrianDeathSystem>().Bodies?.TryFall(officer, health);
        World.System<AreaTriggerSystem>().CreateScaryTrigger(place);
        MetrovaEvent.SendEvent(CityEvents.PedestrianDied, place, health.DamageDealerID);
        if (!health.IsShot && health.DamageDealerID != 0)
            MetrovaEvent.SendEvent(CityEvents.PedestrianRunOver, place);
        return true;
    }
}
