using System.Runtime.InteropServices;
using CitySim.Bridge;
using CitySim.Damage;
using CitySim.Roads;
using CitySim.Traffic;
using CitySim.Weapons;
using Engine.Drawing;

namespace CitySim.Police;

/// Sends patrol cars after whoever runs people down. They come from where he doesn't see it, and go when it is over.
[UpdateIn<SpawnerGroup>]
public sealed class ChaserController : GameSystem
{
    const int MaxCars = 3;

    /// Seconds from the call to the first car, and from one to the next.
    const double Answer = 0.5, SpawnDelay = 1;

    /// Seconds after which nobody else is sent, and whoever drives better than these gets away.
    const double Endurance = 60;

    /// Metres from the player where they begin, and beyond which he has shaken one off; seconds until all give up.
    const float Nearest = 55, Farthest = 200, MaxDistanceToTarget = 350;
    const double GivesUp = 10;

    /// Seconds for which somebody is stuck, or nobody sees him, until another one takes his place.
    const double Stuck = 5;

    const int MostTries = 200;

    /// Seconds in which the player may still give up, and metres a second up to which he does.
    const double Warning = 7;
    const float Standing = 2.5f;

    /// Seconds before anybody lays hands on him.
    const double Surprise = 4;

    /// Seconds after a shot of his for which nobody asks him to give up.
    const double Resistance = 5;

    /// At a man's chest.
    static readonly Vector3 chest = new(0, 1.1f, 0);

    /// Points, twice what others have.
    const int Health = 400;

    static readonly Color32 paint = Color32.Rgb(0x1F2C44);
    static readonly WeaponType[] availableWeapons = [WeaponType.Revolver, WeaponType.TommyGun];

    readonly List<ChasingCarBehaviour> cars = [];
    readonly List<(Vector3 Place, Vector3 Velocity)> others = [];
    readonly List<int> trial = [];
    Query traffic = null!, templates = null!, player = null!, officers = null!;
    PathSearch? search;
    ChaseTarget target;
    double startedAt, nextSpawnTime, nearAt, firedAt = double.NegativeInfinity;

    public bool IsChasing { get; private set; }

    /// Seconds since one of its cars was near him.
    public double LostFor => IsChasing ? Math.Max(0, Time.Now - nearAt) : 0;

    public ReadOnlySpan<ChasingCarBehaviour> Cars => CollectionsMarshal.AsSpan(cars);

    public ChaseTarget Target => target;

    /// He fires his gun.
    internal bool IsResisting => IsChasing && Time.Now - firedAt < Resistance;

    /// He has been told to stop, and drives or runs on, or he shoots.
    internal bool MayShoot => IsResisting || IsChasing && Time.Now - startedAt > Warning && target.Speed > Standing;

    internal bool MayArrest => IsChasing && Time.Now - startedAt > Surprise;

    /// While one runs already, another reason changes nothing.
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

    /// The cars drive on, and are gone when nobody sees them.
    public void StopChasing()
    {
        IsChasing = false;
        foreach (var car in cars)
            car.State = ChaseState.Leave;
    }

    /// Whether an officer sits in this patrol car. Null if it is another kind of car.
    internal bool? IsManned(Entity car) => cars.Find(chaser => chaser.Entity == car)?.IsManned;

    /// An officer's.
    internal Weapon MakeWeapon(Entity car = default) =>
        new(availableWeapons[World.Random.Next(availableWeapons.Length)], new BulletEntityFactory(World) { Car = car }, FactionType.City);

    /// The place where a bullet from there would meet him.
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
        }
        var isTired = Time.Now - startedAt > Endurance;
        if (IsChasing && cars.Count < MaxCars && Time.Now > nextSpawnTime && !isTired)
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
            if (car.DistanceToTarget < MaxDistanceToTarget)
                nearAt = Time.Now;
            // It doesn't leave its officer behind, where one could see it.
            if (Time.Now - car.SeenAt > (car.IsManned ? 1 : GivesUp) && (!IsChasing || car.StuckFor > Stuck))
                Remove(i);
        }
        if (IsChasing && Time.Now - nearAt > GivesUp)
            StopChasing();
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

    /// All that a patrol car has to pass, but the player.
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

    /// Behind him, on a lane that leads to him soon.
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
            var isAhead = Vector3.Dot(place.Position - target.Position, target.Velocity) > 0;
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
        while (cars.Exists(car => car.Index == index))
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
