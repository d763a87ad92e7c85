using System.Runtime.InteropServices;
using CitySim.Bridge;
using CitySim.Damage;
using CitySim.Roads;
using CitySim.Traffic;
using CitySim.Weapons;
using Engine.Drawing;

namespace CitySim.Police;

/// <summary>
/// Sends patrol cars after a player who has committed a crime. They appear and disappear where the player doesn't see it.
/// </summary>
[UpdateIn<SpawnerGroup>]
public sealed class ChaserController : GameSystem
{
    const int MaxCars = 3;

    /// <summary>Seconds from the start of a chase to the first car.</summary>
    const double Answer = 0.5;

    /// <summary>Seconds between the appearance of two patrol cars.</summary>
    const double SpawnDelay = 1;

    /// <summary>
    /// Seconds of a chase after which no more cars are sent, and unseen cars no longer drive faster or through other cars. A fast player
    /// then escapes, and so does one who stays where officers can't get.
    /// </summary>
    const double Endurance = 60;

    /// <summary>Least distance in metres from the player at which a car appears.</summary>
    const float Nearest = 55;

    /// <summary>Greatest distance in metres at which a car appears.</summary>
    const float Farthest = 200;

    /// <summary>Distance in metres beyond which a car has lost the player.</summary>
    const float MaxDistanceToTarget = 350;
    /// <summary>Seconds without contact after which the chase ends.</summary>
    const double GivesUp = 10;

    /// <summary>Seconds after which a car that is stuck and unseen is replaced.</summary>
    const double Stuck = 5;

    /// <summary>Number of random places that are tried for one car.</summary>
    const int MostTries = 200;

    /// <summary>Seconds after the start of a chase in which officers don't shoot at a moving player.</summary>
    const double Warning = 7;
    /// <summary>Speed in metres per second up to which the player counts as giving up.</summary>
    const float Standing = 2.5f;

    /// <summary>Seconds after the start of a chase in which nobody arrests the player.</summary>
    const double Surprise = 4;

    /// <summary>Seconds for which officers shoot back after a shot by the player.</summary>
    const double Resistance = 5;

    /// <summary>Offset from a person's feet to the chest, at which officers aim.</summary>
    static readonly Vector3 chest = new(0, 1.1f, 0);

    /// <summary>Health points of a patrol car, twice those of other cars.</summary>
    const int Health = 400;

    static readonly Color32 paint = Color32.Rgb(0x1F2C44);
    static readonly WeaponType[] availableWeapons = [WeaponType.Revolver, WeaponType.TommyGun];

    readonly List<ChasingCarBehaviour> cars = [];
    readonly List<(Vector3 Place, Vector3 Velocity)> others = [];
    readonly List<int> trial = [];
    Query traffic = null!, templates = null!, player = null!, officers = null!;
    PathSearch? search;
    ChaseTarget target;

    /// <summary>Where the player stays, and since when.</summary>
    Rest stay;
    double startedAt, nextSpawnTime, nearAt, firedAt = double.NegativeInfinity;

    public bool IsChasing { get; private set; }

    /// <summary>Seconds since a patrol car was near the player.</summary>
    public double LostFor => IsChasing ? Math.Max(0, Time.Now - nearAt) : 0;

    public ReadOnlySpan<ChasingCarBehaviour> Cars => CollectionsMarshal.AsSpan(cars);

    public ChaseTarget Target => target;

    /// <summary>Whether the player has fired a weapon recently.</summary>
    internal bool IsResisting => IsChasing && Time.Now - firedAt < Resistance;

    /// <summary>Whether officers may shoot: the player shoots, or moves on after the warning.</summary>
    internal bool MayShoot => IsResisting || IsChasing && Time.Now - startedAt > Warning && target.Speed > Standing;

    internal bool MayArrest => IsChasing && Time.Now - startedAt > Surprise;

    /// <summary>Starts a chase. Does nothing if there already is one.</summary>
    public void StartChase()
    {
        if (IsChasing)
            return;
        IsChasing = true;
        startedAt = Time.Now;
        nextSpawnTime = Time.Now + Answer;
        nearAt = Time.Now + Answer + SpawnDelay;
        foreach (var car in cars)
            car.State = ChaseState.Chase;
    }

    /// <summary>Ends the chase. The patrol cars drive on and are removed when nobody sees them.</summary>
    public void StopChasing()
    {
        IsChasing = false;
        foreach (var car in cars)
            car.State = ChaseState.Leave;
    }

    /// <summary>Called while an officer is beside the player.</summary>
    internal void KeepContact() => nearAt = Time.Now;

    /// <summary>Returns whether an officer sits in this patrol car, or null if the entity isn't a patrol car.</summary>
    internal bool? IsManned(Entity car) => cars.Find(chaser => chaser.Entity == car)?.IsManned;

    /// <summary>Returns a random weapon for an officer.</summary>
    internal Weapon MakeWeapon(Entity car = default) =>
        new(availableWeapons[World.Random.Next(availableWeapons.Length)], new BulletEntityFactory(World) { Car = car }, FactionType.City);

    /// <summary>Returns the point at which to aim so that a bullet meets the moving player.</summary>
    internal Vector3 AimFrom(Vector3 muzzle) =>
        target.Position + chest + target.Velocity * (Vector3.Distance(muzzle, target.Position) / new BulletStatsComponent().FlySpeed);

    protected override void OnCreate()
    {
        Require<RoadMap>();
        traffic = Query().All<TrafficTag, LocalTransform, SpeedComponent>();
        templates = Query().All<TrafficTemplate, TemplateTag>().WithTemplates();
        player = Query().All<PlayerTag, LocalTransform>();
        officers = Query().All<ChaserOfficer, LocalTransform>();
        MetrovaEvent.Subscribe(CityEvents.PedestrianDied, OnDeath);
        MetrovaEvent.Subscribe(CityEvents.StopChase, StopChasing);
        MetrovaEvent.Subscribe(CityEvents.FireState, OnFire);
    }

    protected override void OnDestroy()
    {
        MetrovaEvent.Unsubscribe(CityEvents.PedestrianDied, OnDeath);
        MetrovaEvent.Unsubscribe(CityEvents.StopChase, StopChasing);
        MetrovaEvent.Unsubscribe(CityEvents.FireState, OnFire);
    }

    protected override void OnUpdate()
    {
        if (!IsChasing && cars.Count == 0)
            return;
        if (player.First is not { IsNone: false } hunted)
            StopChasing();
        else
        {
            var place = World.Read<LocalTransform>(hunted).Position;
            var way = Time.Delta > 0 ? (place - target.Position) / Time.Delta : default;
            target = new ChaseTarget(place, way.Length() > 90 ? default : Vector3.Lerp(target.Velocity, way, MathF.Min(Time.Delta * 8, 1)));
            stay = stay.At(place, Rest.Wide);
        }
        var isTired = Time.Now - startedAt > Endurance;
        if (IsChasing && CountOfficers() < MaxCars && Time.Now > nextSpawnTime && !isTired)
            Spawn();
        FindOthers();
        for (var i = cars.Count - 1; i >= 0; i--)
        {
            var car = cars[i];
            if (!World.Exists(car.Entity))
            {
                Remove(i);
                continue;
            }
            car.IsBurning = !World.IsOn<HasDriverTag>(car.Entity);
            car.IsTired = isTired;
            car.Update(target, others);
            var getsNearer = car.GetsNearer(stay);
            if (car.DistanceToTarget < MaxDistanceToTarget && !car.HasLostOfficer && (!isTired || getsNearer || IsResisting))
                nearAt = Time.Now;
            // A car with its officer inside is removed soon; one that was left by its officer stays longer, because the player could
            // notice.
            if (Time.Now - car.SeenAt > (car.IsManned ? 1 : GivesUp) && (!IsChasing || car.StuckFor > Stuck))
                Remove(i);
        }
        if (IsChasing && Time.Now - nearAt > GivesUp)
            StopChasing();
    }

    int CountOfficers()
    {
        var count = 0;
        foreach (var car in cars)
            count += car.HasLostOfficer ? 0 : 1;
        return count;
    }

    void Remove(int at)
    {
        World.Destroy(cars[at].Entity);
        cars.RemoveAt(at);
    }

    void OnDeath(Vector3 place, int dealer)
    {
        if (dealer == (int)FactionType.Player)
            StartChase();
    }

    void OnFire(bool isFiring, Vector3 direction) => firedAt = isFiring ? Time.Now : firedAt;

    /// <summary>Collects the positions of everything that patrol cars have to avoid, except the player.</summary>
    void FindOthers()
    {
        const float near = 60;
        others.Clear();
        foreach (var marker in CarMarker.Running)
            if (IsNearAny(marker.Transform.Position)
                && (!IsChasing || Vector3.DistanceSquared(marker.Transform.Position, target.Position) > 9))
                others.Add((marker.Transform.Position, marker.Velocity));
        foreach (var rows in officers)
            foreach (var i in rows)
                others.Add((rows.Read<LocalTransform>()[i].Position, default));
        foreach (var rows in traffic)
        {
            var transforms = rows.Read<LocalTransform>();
            var speeds = rows.Read<SpeedComponent>();
            foreach (var i in rows)
                if (IsNearAny(transforms[i].Position))
                    others.Add((transforms[i].Position, Vector3.Transform(new Vector3(0, 0, speeds[i].Value), transforms[i].Rotation)));
        }

        bool IsNearAny(Vector3 place)
        {
            foreach (var car in cars)
                if (Vector3.DistanceSquared(car.Car.Transform.Position, place) < near * near)
                    return true;
            return false;
        }
    }

    /// <summary>Adds a patrol car behind the player, on a lane with a short way to the player.</summary>
    void Spawn()
    {
        nextSpawnTime = Time.Now + SpawnDelay;
        var roads = World.Single<RoadMap>();
        search ??= new PathSearch(roads.Graph);
        if (FindTemplate() is not { IsNone: false } template)
            return;
        Span<int> goal = [NearestPath(roads, target.Position)];
        for (var i = 0; i < MostTries; i++)
        {
            var place = roads.Places[World.Random.Next(roads.Places.Count)];
            var away = Vector3.Distance(place.Position, target.Position);
            var isAhead = target.Speed > Standing && Vector3.Dot(place.Position - target.Position, target.Velocity) > 0;
            if (isAhead || away is < Nearest or > Farthest || PoolEntitySystem.IsSeen(place.Position) || IsTaken(place.Position)
                || !search.Find(place.Path, goal, target.Position, trial) || LengthOf(roads, trial) > away * 2 + 130)
                continue;
            var rotation = Quaternion.CreateFromYawPitchRoll(MathF.Atan2(place.Direction.X, place.Direction.Z), 0, 0);
            var (entity, car) = World.System<ArcadeVehicleManager>().Add(template, new LocalTransform(place.Position, rotation),
                place.Direction * 14, paint, Health, FactionType.City);
            cars.Add(new ChasingCarBehaviour(car, entity, roads, search)
            {
                Index = FreeIndex(),
                Weapon = MakeWeapon(entity),
            });
            return;
        }
    }

    Entity FindTemplate()
    {
        foreach (var rows in templates)
            foreach (var i in rows)
                if (rows.Read<TrafficTemplate>()[i].Kind.Group == TrafficGroupType.Police)
                    return rows.Entities[i];
        return Entity.None;
    }

    int FreeIndex()
    {
        var index = 0;
        while (cars.Exists(car => car.Index == index && !car.HasLostOfficer))
            index++;
        return index;
    }

    static int NearestPath(RoadMap roads, Vector3 target)
    {
        var (path, nearest) = (0, float.MaxValue);
        foreach (ref readonly var place in CollectionsMarshal.AsSpan(roads.Places))
            if (Vector3.DistanceSquared(place.Position, target) is var away && away < nearest)
                (path, nearest) = (place.Path, away);
        return path;
    }

    static float LengthOf(RoadMap roads, List<int> paths)
    {
        var length = 0f;
        foreach (var path in paths)
            length += roads.Graph.GetPathData(path).PathLength;
        return length;
    }

    bool IsTaken(Vector3 place)
    {
        const float room = 8;
        foreach (var rows in traffic)
            foreach (var i in rows)
                if (Vector3.DistanceSquared(rows.Read<LocalTransform>()[i].Position, place) < room * room)
                    return true;
        return false;
    }
}
