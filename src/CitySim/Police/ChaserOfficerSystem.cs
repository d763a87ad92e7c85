using CitySim.Bridge;
using CitySim.Crowd;
using CitySim.Crowd.Bodies;
using CitySim.Crowd.Fear;
using CitySim.Damage;
using CitySim.Npcs;
using CitySim.Traffic;
using CitySim.Weapons;
using Engine.Physics;

namespace CitySim.Police;

/// Officers get out where the player has stopped, and run up to him or to the door of his car. Who doesn't get away after that is
/// arrested. Whoever runs on is shot at, and so is who shoots, from some way off. An officer whose car burns goes on without it.
[UpdateIn<FrameEndGroup>, After<PedestrianMovementSystem>, Before<NpcInputSystem>]
public sealed class ChaserOfficerSystem : GameSystem
{
    /// Metres a second, and seconds that the player has to get away once an officer has got to him.
    const float Pace = 4.8f;
    const double Caught = 3;

    /// Metres from there at which an officer stops, up to which he has got there, and beyond which the player has got away.
    const float AtHim = 1.1f, Reach = 1.4f, Away = 2.4f;

    /// From who still shoots.
    const float Standoff = 11;

    /// Metres from the side of his car to who stands at its door, and beside that what is in nobody's way.
    const float BeforeDoor = 0.5f, Room = 0.25f;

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

    static readonly int houses = Layers.Mask("SmallBuildings", "Bricks");

    readonly List<Entity> back = [], gone = [];
    ChaserController chase = null!;
    Query officers = null!, fallen = null!, player = null!, traffic = null!;

    /// The player sits in it.
    CarMarker? his;

    protected override void OnCreate()
    {
        chase = World.System<ChaserController>();
        officers = Query().All<ChaserOfficer, NpcTargetComponent, LocalTransform, AliveTag>();
        player = Query().All<PlayerTag, LocalTransform>();
        traffic = Query().All<TrafficTag, LocalTransform, BoundsComponent>();
        fallen = Query().All<ChaserOfficer, LocalTransform, HealthComponent>().Disabled<AliveTag>();
    }

    protected override void OnUpdate()
    {
        foreach (var car in chase.Cars)
            if (car is { State: ChaseState.Stop, IsManned: true } && car.Car.Speed < 0.5f && (chase.IsChasing || car.IsBurning)
                && World.CountOf<Config<CrowdCatalogue>>() > 0)
                GetOut(car);
        his = null;
        foreach (var car in CarMarker.Running)
            if (chase.IsChasing && car.Touches(chase.Target.Position, 0))
                his = car;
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
    internal void LeaveBehind(Entity car)
    {
        var place = World.Read<LocalTransform>(car);
        Make(null, car, new LocalTransform(place.Position + Vector3.Transform(door, place.Rotation), place.Rotation), chase.MakeWeapon());
    }

    void GetOut(ChasingCarBehaviour car)
    {
        car.IsManned = false;
        Make(car, car.Entity, new LocalTransform(car.Car.Transform.ToWorld(door), car.Car.Transform.Rotation), car.Weapon);
    }

    /// The same who was seen at the wheel.
    void Make(ChasingCarBehaviour? car, Entity wheel, in LocalTransform place, Weapon weapon)
    {
        var officer = World.Create();
        World.Add(officer, new ChaserOfficer(car));
        World.Add(officer, place);
        World.Add(officer, new NpcMovementComponent(Pace));
        World.Add<NpcTargetComponent>(officer);
        World.Add<InputComponent>(officer);
        World.Add(officer, new WeaponComponent(weapon));
        World.Add(officer, World.Config<CrowdCatalogue>().DriverOf(wheel, isOfficer: true));
        World.Add<AnimationStateComponent>(officer);
        World.Add<GPUSkinTag>(officer);
        World.Add<CustomMovementTag>(officer);
        World.Switch<CustomMovementTag>(officer, false);
        World.Add<AliveTag>(officer);
        World.Add(officer, new HealthComponent(Health));
        World.Add<ProcessHitReactionTag>(officer);
        World.Switch<ProcessHitReactionTag>(officer, false);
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
        var grip = isAfterHim ? PlaceToGrip(place, hunted.Position) : hunted.Position;
        target.MovementTargetPosition = isAfterHim ? grip : car?.Transform.ToWorld(door);
        target.AchieveDistance = !isAfterHim ? AtDoor / 2 : chase.IsResisting ? Standoff : his == null ? AtHim : AtDoor / 2;
        target.ShootingTargetPosition = chase.MayShoot && away < ChaserShootingSystem.Distance ? chase.AimFrom(place) : null;
        var hasHim = officer.ReachedAt < double.MaxValue;
        if (!isAfterHim || !chase.MayArrest || hunted.Speed > Slow
            || Vector3.Distance(place, grip) > (hasHim ? Away : his == null ? Reach : AtDoor))
            officer.ReachedAt = double.MaxValue;
        else if (!hasHim)
        {
            officer.ReachedAt = Time.Now;
            MetrovaEvent.SendEvent(CityEvents.OfficerShouts, place);
        }
        isCaught |= Time.Now - officer.ReachedAt > Caught;
        // Far away, nobody sees him run back to his car.
        var isThere = PoolEntitySystem.IsSeen(place) || car != null && away < Lost;
        return isAfterHim
            || isThere && (car == null || Vector3.Distance(place, car.Transform.ToWorld(door) with { Y = place.Y }) > AtDoor);
    }

    /// Himself, or the ground before the nearer door of his car. Where something stands before both, any side of it will do.
    Vector3 PlaceToGrip(Vector3 officer, Vector3 hunted)
    {
        if (his == null)
            return hunted;
        var seat = his.Transform.ToLocal(hunted);
        var half = his.Size.X / 2 + BeforeDoor;
        var left = his.Transform.ToWorld(new Vector3(his.Center.X - half, 0, seat.Z));
        var right = his.Transform.ToWorld(new Vector3(his.Center.X + half, 0, seat.Z));
        var (near, far) = Vector3.DistanceSquared(left, officer) < Vector3.DistanceSquared(right, officer) ? (left, right) : (right, left);
        return IsFree(near) ? near : IsFree(far) ? far : his.Touches(officer, AtDoor) ? officer : hunted;
    }

    bool IsFree(Vector3 place)
    {
        foreach (var car in CarMarker.Running)
            if (car != his && car.Touches(place, Room))
                return false;
        foreach (var rows in traffic)
            foreach (var i in rows)
                if (new GroundBox(rows.Read<LocalTransform>()[i], rows.Read<BoundsComponent>()[i]).IsOnWay(place, place, Room))
                    return false;
        var from = his!.Transform.Position + Vector3.UnitY;
        return !PhysicsWorld.Ray(from, Vector3.Normalize(place + Vector3.UnitY - from), out _, Vector3.Distance(place + Vector3.UnitY, from),
            houses, TriggerRule.Ignore);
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
