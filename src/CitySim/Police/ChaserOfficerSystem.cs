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

/// <summary>
/// Controls officers outside their cars. They get out where the player has stopped, run to the player or to the door of the player's car,
/// and arrest a player who stays within reach. They shoot at a player who shoots or runs on.
/// </summary>
[UpdateIn<FrameEndGroup>, After<PedestrianMovementSystem>, Before<NpcInputSystem>]
public sealed class ChaserOfficerSystem : GameSystem
{
    /// <summary>Running speed in metres per second.</summary>
    const float Pace = 4.8f;
    /// <summary>Seconds that the player has to get away from an officer.</summary>
    const double Caught = 3;

    /// <summary>The same for a player in a car, who may have to reverse out of an obstacle first.</summary>
    const double CaughtInCar = 5;

    /// <summary>Distance in metres from the player at which an officer stops.</summary>
    const float AtPlayer = 1.1f;

    /// <summary>Distance in metres within which an officer has reached the player.</summary>
    const float Reach = 1.4f;

    /// <summary>Distance in metres beyond which the player has got away.</summary>
    const float Away = 2.4f;

    /// <summary>Distance in metres that officers keep from a player who shoots.</summary>
    const float Standoff = 11;

    /// <summary>Distance in metres from the side of the player's car to an officer at its door.</summary>
    const float BeforeDoor = 0.5f;

    /// <summary>Radius in metres that must be free around the place of an officer at the door of the player's car.</summary>
    const float Room = 0.25f;

    /// <summary>Speed in metres per second up to which the player can be arrested.</summary>
    const float Slow = 2.5f;

    /// <summary>
    /// Distance in metres to a moving player beyond which an officer runs back to the car. Officers run twice as far to one who stands,
    /// which is farther than the place where their cars may have to stop.
    /// </summary>
    const float LeftBehind = 18;

    /// <summary>Distance in metres beyond which an officer without a car gives up.</summary>
    const float Lost = 60;

    /// <summary>Least distance in metres between officers and the player, who may get out of a car right where an officer stands.</summary>
    const float ArmsLength = 0.9f;

    /// <summary>Distance in metres at which an officer stops behind another one.</summary>
    const float Apart = 0.8f;

    /// <summary>Least distance in metres between officers and the sides of cars.</summary>
    const float BesideCar = 0.3f;

    /// <summary>Health points of an officer.</summary>
    const int Health = 30;
    /// <summary>Least number of seconds for which a dead officer stays.</summary>
    const double Lies = 5;

    /// <summary>Position of the driver's door, relative to the car.</summary>
    static readonly Vector3 door = new(-1.5f, 0, 0.2f);
    /// <summary>Distance in metres from the door within which an officer gets in.</summary>
    const float AtDoor = 0.6f;

    static readonly int houses = Layers.Mask("SmallBuildings", "Bricks");

    readonly List<Entity> back = [], gone = [];
    ChaserController chase = null!;
    Query officers = null!, fallen = null!, player = null!, traffic = null!;

    /// <summary>The car in which the player sits, or null.</summary>
    CarMarker? playersCar;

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
        playersCar = null;
        foreach (var car in CarMarker.Running)
            if (chase.IsChasing && car.Touches(chase.Target.Position, 0))
                playersCar = car;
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

    /// <summary>Puts the officer beside a patrol car that was taken by another person.</summary>
    internal void LeaveBehind(Entity car)
    {
        var place = World.Read<LocalTransform>(car);
        Make(null, car, new LocalTransform(place.Position + Vector3.Transform(door, place.Rotation), place.Rotation), chase.MakeWeapon());
    }

    void GetOut(ChasingCarBehaviour car)
    {
        (car.IsManned, car.OfficerAway) = (false, car.DistanceToTarget);
        Make(car, car.Entity, new LocalTransform(car.Car.Transform.ToWorld(door), car.Car.Transform.Rotation), car.Weapon);
    }

    /// <summary>Creates an officer with the same look as the driver of the car.</summary>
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

    /// <summary>Sets the targets of an officer. Returns false if the officer is back in the car, or has none and is out of sight.</summary>
    bool Decide(ref ChaserOfficer officer, ref NpcTargetComponent target, Vector3 place, ref bool isCaught)
    {
        var hunted = chase.Target;
        var away = Vector3.Distance(place, hunted.Position);
        officer.Car?.OfficerAway = away;
        var car = officer.Car is { IsBurning: false } own ? own.Car.Alive() : null;
        var isPursuing = chase.IsChasing && (away < LeftBehind || hunted.Speed < 2 && away < LeftBehind * 2 || car == null && away < Lost);
        var grip = isPursuing ? PlaceToGrip(place, hunted.Position) : hunted.Position;
        target.MovementTargetPosition = isPursuing ? IsBehindOther(place, grip) ? null : grip : car?.Transform.ToWorld(door);
        target.AchieveDistance = !isPursuing ? AtDoor / 2 : chase.IsResisting ? Standoff : playersCar == null ? AtPlayer : AtDoor / 2;
        target.ShootingTargetPosition = chase.MayShoot && away < ChaserShootingSystem.Distance ? chase.AimFrom(place) : null;
        var holdsPlayer = officer.ReachedAt < double.MaxValue;
        if (!isPursuing || !chase.MayArrest || hunted.Speed > Slow
            || Vector3.Distance(place, grip) > (holdsPlayer ? Away : playersCar == null ? Reach : AtDoor))
            officer.ReachedAt = double.MaxValue;
        else if (!holdsPlayer)
        {
            officer.ReachedAt = Time.Now;
            MetrovaEvent.SendEvent(CityEvents.OfficerShouts, place);
        }
        else
            chase.KeepContact();
        isCaught |= Time.Now - officer.ReachedAt > (playersCar == null ? Caught : CaughtInCar);
        // Officers who are far away and unseen are back in their cars at once.
        var isThere = PoolEntitySystem.IsSeen(place) || car != null && away < Lost;
        return isPursuing
            || isThere && (car == null || Vector3.Distance(place, car.Transform.ToWorld(door) with { Y = place.Y }) > AtDoor);
    }

    /// <summary>Returns whether another officer stands right before this one, nearer to the goal.</summary>
    bool IsBehindOther(Vector3 place, Vector3 goal)
    {
        foreach (var rows in officers)
            foreach (var i in rows)
                if (rows.Read<LocalTransform>()[i].Position is var other && Vector3.DistanceSquared(other, place) < Apart * Apart
                    && Vector3.DistanceSquared(other, goal) < Vector3.DistanceSquared(place, goal))
                    return true;
        return false;
    }

    /// <summary>
    /// Returns the place where an officer arrests the player: the player's own position, or the nearer free door of the player's car. If
    /// both doors are blocked, any side of the car will do.
    /// </summary>
    Vector3 PlaceToGrip(Vector3 officer, Vector3 hunted)
    {
        if (playersCar == null)
            return hunted;
        var seat = playersCar.Transform.ToLocal(hunted);
        var half = playersCar.Size.X / 2 + BeforeDoor;
        var left = playersCar.Transform.ToWorld(new Vector3(playersCar.Center.X - half, 0, seat.Z));
        var right = playersCar.Transform.ToWorld(new Vector3(playersCar.Center.X + half, 0, seat.Z));
        var (near, far) = Vector3.DistanceSquared(left, officer) < Vector3.DistanceSquared(right, officer) ? (left, right) : (right, left);
        return IsFree(near) ? near : IsFree(far) ? far : playersCar.Touches(officer, AtDoor) ? officer : hunted;
    }

    bool IsFree(Vector3 place)
    {
        foreach (var car in CarMarker.Running)
            if (car != playersCar && car.Touches(place, Room))
                return false;
        foreach (var rows in traffic)
            foreach (var i in rows)
                if (new GroundBox(rows.Read<LocalTransform>()[i], rows.Read<BoundsComponent>()[i]).IsOnWay(place, place, Room))
                    return false;
        var from = playersCar!.Transform.Position + Vector3.UnitY;
        var way = place + Vector3.UnitY - from;
        return !PhysicsWorld.Ray(from, Vector3.Normalize(way), out _, way.Length(), houses, TriggerRule.Ignore);
    }

    /// <summary>Handles a dead officer. Returns false when the body can be removed.</summary>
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
        known.Car?.HasLostOfficer = true;
        var deaths = World.System<PedestrianDeathSystem>();
        deaths.Bodies?.TryFall(officer, health);
        deaths.Announce(officer, place, health);
        return true;
    }
}
