using CitySim.Crowd;
using CitySim.Crowd.Bodies;
using CitySim.Crowd.Fear;
using Core.Ways;
using Engine.Physics;

namespace CitySim.Police;

/// Officers get out where the player has stopped, run up to him and arrest him. Whoever drives or runs on is shot at.
[UpdateIn<FrameEndGroup>, After<PedestrianMovementSystem>]
public sealed class ChaserOfficerSystem : GameSystem
{
    /// Metres a second, and metres from the player at which he is caught, after so many seconds.
    const float Pace = 4.8f, Reach = 2.4f;
    const double Caught = 1.2;

    /// Metres from which an officer runs back to his car, and from which nobody shoots.
    const float LeftBehind = 16, ShootDistance = 22;

    /// Seconds in which the player may still stop, and between two shots of one officer.
    const double Warning = 7, LeastPause = 1.1, LongestPause = 2;

    /// Metres beside the car where its door is.
    static readonly Vector3 door = new(-1.5f, 0, 0.2f);

    static readonly int solid = Layers.Mask("Grounds", "Bridges", "Default");

    readonly List<Entity> back = [];
    readonly Dictionary<ChasingCarBehaviour, double> shootsAt = [];
    ChaserController chase = null!;
    StandingCars standing = null!;
    Query officers = null!;

    /// Of the ground on which people walk. Without them everybody goes straight on.
    public WayMap? Ways { get; set; }

    protected override void OnCreate()
    {
        chase = World.System<ChaserController>();
        standing = new StandingCars(World);
        officers = Query().All<ChaserOfficer, LocalTransform, AnimationStateComponent>();
    }

    protected override void OnUpdate()
    {
        if (Ways != null)
            standing.Update(Ways, officers.First is { IsNone: false } officer ? World.Read<LocalTransform>(officer).Position : null);
        if (chase.Cars.IsEmpty && officers.Count == 0)
            return;
        foreach (var car in chase.Cars)
            if (car is { State: ChaseState.Stop, IsManned: true } && car.Car.Speed < 0.5f && chase.IsChasing && World.CountOf<Config<CrowdCatalogue>>() > 0)
                GetOut(car);
        var isCaught = false;
        foreach (var rows in officers)
            foreach (var i in rows)
                if (!Run(ref rows.Write<ChaserOfficer>()[i], ref rows.Write<LocalTransform>()[i], ref rows.Write<AnimationStateComponent>()[i],
                    rows.Read<PedestrianSkinComponent>()[i].Figure, ref isCaught))
                    back.Add(rows.Entities[i]);
        foreach (var officer in back)
        {
            World.Read<ChaserOfficer>(officer).Car.IsManned = true;
            World.Destroy(officer);
        }
        back.Clear();
        Shoot();
        if (!isCaught || !chase.IsChasing)
            return;
        chase.StopChasing();
        MetrovaEvent.SendEvent(CityEvents.PlayerCaught);
    }

    void GetOut(ChasingCarBehaviour car)
    {
        car.IsManned = false;
        var catalogue = World.Config<CrowdCatalogue>();
        var officer = World.Create();
        World.Add(officer, new ChaserOfficer(car));
        World.Add(officer, new LocalTransform(OnGround(car.Car.Transform.ToWorld(door)), car.Car.Transform.Rotation));
        World.Add(officer, catalogue.OfficerLook(World.Random));
        World.Add<AnimationStateComponent>(officer);
        World.Add<GPUSkinTag>(officer);
        World.Add(officer, new NpcTypeComponent(NpcType.Npc));
    }

    /// False when he is in his car again, or has lost it.
    bool Run(ref ChaserOfficer officer, ref LocalTransform place, ref AnimationStateComponent animation, int figure, ref bool isCaught)
    {
        if (officer.Car.Car.Alive() == null)
            return PoolEntitySystem.IsSeen(place.Position);
        var target = chase.Target;
        var away = Vector3.Distance(place.Position, target.Position);
        var isAfterHim = chase.IsChasing && (away < LeftBehind || target.Speed < 2 && away < LeftBehind * 2);
        var goal = isAfterHim ? target.Position : officer.Car.Car.Transform.ToWorld(door);
        var distance = Vector3.Distance(place.Position with { Y = 0 }, goal with { Y = 0 });
        if (!isAfterHim && distance < 0.6f)
            return false;
        var isNear = isAfterHim && distance < Reach;
        officer.ReachedAt = isNear && target.Speed < 2.5f ? Math.Min(officer.ReachedAt, Time.Now) : double.MaxValue;
        isCaught |= Time.Now - officer.ReachedAt > Caught;
        var way = Next(ref officer, place.Position, goal) - place.Position;
        way.Y = 0;
        var pace = isNear || way.Length() < 0.05f ? 0 : Pace;
        if (way.Length() > 0.05f)
        {
            place.Rotation = Quaternion.Slerp(place.Rotation, Quaternion.CreateFromYawPitchRoll(MathF.Atan2(way.X, way.Z), 0, 0),
                MathF.Min(9 * Time.Delta, 1));
            place.Position = OnGround(place.Position + Vector3.Normalize(way) * MathF.Min(pace * Time.Delta, way.Length()));
        }
        World.System<PedestrianMovementSystem>().Poses?.Advance(ref animation, figure, pace > 0 ? CrowdMove.Run : CrowdMove.Stand, pace, Time.Delta);
        return true;
    }

    /// The next corner on his way there.
    Vector3 Next(ref ChaserOfficer officer, Vector3 place, Vector3 goal)
    {
        if (Ways != null && officer.Search == null && Time.Now > officer.SearchesAt)
        {
            officer.SearchesAt = Time.Now + 0.7;
            officer.Search = Ways.Find(place, goal);
        }
        if (officer.Search is { IsCompleted: true } search)
        {
            officer.Way = search.IsCompletedSuccessfully ? search.Result : Way.None;
            (officer.Corner, officer.Search) = (1, null);
        }
        var corners = officer.Way.Corners;
        while (officer.Corner < corners.Length - 1 && Vector3.DistanceSquared(corners[officer.Corner] with { Y = place.Y }, place) < 0.25f)
            officer.Corner++;
        return officer.Corner < corners.Length - 1 ? corners[officer.Corner] : goal;
    }

    static Vector3 OnGround(Vector3 place) =>
        PhysicsWorld.Ray(place + Vector3.UnitY, -Vector3.UnitY, out var hit, 3, solid, TriggerRule.Ignore) ? hit.Point : place;

    /// Each from his car, or from where he runs.
    void Shoot()
    {
        var target = chase.Target;
        if (!chase.IsChasing || chase.ChasesFor < Warning || target.Speed < 2.5f)
            return;
        foreach (var car in chase.Cars)
            if (car.IsManned && car.State == ChaseState.Follow)
                ShootFrom(car, car.Car.Transform.ToWorld(new Vector3(-0.9f, 1.1f, 0.4f)), target);
        foreach (var rows in officers)
            foreach (var i in rows)
                ShootFrom(rows.Read<ChaserOfficer>()[i].Car, rows.Read<LocalTransform>()[i].Position + new Vector3(0, 1.4f, 0), target);
    }

    void ShootFrom(ChasingCarBehaviour car, Vector3 muzzle, in ChaseTarget target)
    {
        var distance = Vector3.Distance(muzzle, target.Position);
        if (distance > ShootDistance || shootsAt.TryGetValue(car, out var at) && Time.Now < at)
            return;
        shootsAt[car] = Time.Now + LeastPause + (LongestPause - LeastPause) * World.Random.NextDouble();
        World.System<AreaTriggerSystem>().CreateScaryTrigger(muzzle);
        // The farther off and the faster he is, the less often they hit.
        var hits = World.Random.NextSingle() < 0.6f * (1 - distance / ShootDistance) / (1 + target.Speed * 0.08f);
        MetrovaEvent.SendEvent(CityEvents.PoliceShoots, new PoliceShot(muzzle, target.Position + Vector3.UnitY, hits));
    }
}
