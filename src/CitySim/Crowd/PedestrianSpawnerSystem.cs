using CitySim.Crowd.Bodies;
using CitySim.Damage;
using CitySim.Navigation;
using CitySim.Roads.Records;

namespace CitySim.Crowd;

/// Keeps the pavements around the player full of people. They come and go where he doesn't see it.
[UpdateIn<SpawnerGroup>]
public sealed class PedestrianSpawnerSystem : GameSystem
{
    /// Places that are tried for one person.
    const int MostTries = 60;

    const int SmallestGroup = 2, LargestGroup = 4;

    /// Metres from the middle of a group to each of it.
    internal const float TalkDistance = 0.6f;

    /// Metres around a player and around those who talk in which nobody begins, nor a group.
    const float RoomOfOthers = 1.8f;

    /// All nodes by the squares on which they lie; of those near the player the ones where people begin, and where they talk.
    readonly GroundSquares<int> nodes = new(side: 64);
    readonly List<int> near = [];
    readonly HashSet<int> areas = [];
    readonly List<Vector3> taken = [];

    /// Those that have had their groups since the player came near.
    readonly HashSet<int> talkAreas = [];

    Query people = null!, onFoot = null!;
    Entity template;
    double nextSpawnTime;
    int known = -1;
    Vector3 lastCenter;
    Pace pace;

    /// Somebody comes out of a door, of a bus or a car, and walks on from that place on the pavement. Without `looks` it is anybody; with
    /// a `health` of 0 he falls where he is.
    public void LetOut(int node, Vector3 door, CrowdMove before = CrowdMove.Stand, PedestrianSkinComponent? looks = null,
        HealthComponent? health = null)
    {
        var connected = World.Single<PavementsReference>().Value.Graph.GetConnected(node);
        if (connected.Length == 0)
            return;
        var to = connected[World.Random.Next(connected.Length)];
        Spawn(node, to, new LocalTransform(door, Facing(World.Single<PavementsReference>().Value.Graph[to].Position - door)),
            new StateComponent(ActionState.MovingToNextTargetPoint), before, looks, health);
    }

    protected override void OnCreate()
    {
        Require<PavementsReference>();
        Require<CullPointTag>();
        people = Query().All<StateComponent, LocalTransform>();
        onFoot = Query().All<NpcTypeComponent, LocalTransform>();
    }

    protected override void OnStartRunning()
    {
        if (World.Exists(template))
            return;
        template = World.Create();
        World.Add<TemplateTag>(template);
        World.Add<LocalTransform>(template);
        World.Add<StateComponent>(template);
        World.Add<DestinationComponent>(template);
        World.Add<PedestrianMovementSettings>(template);
        World.Add<VehicleProximityComp>(template);
        World.Add<NavAgentComponent>(template);
        World.Add<PedestrianSkinComponent>(template);
        World.Add<AnimationStateComponent>(template);
        World.Add<OnPavementTag>(template);
        World.Add<GPUSkinTag>(template);
        World.Add<CustomMovementTag>(template);
        World.Switch<CustomMovementTag>(template, false);
        World.Add<LyingTag>(template);
        World.Switch<LyingTag>(template, false);
        World.Add<AliveTag>(template);
        World.Add<ProcessHitReactionTag>(template);
        World.Switch<ProcessHitReactionTag>(template, false);
        World.Add(template, new HealthComponent(World.Config<PedestrianSettingsConfig>().Health));
        World.Add(template, new NpcTypeComponent(NpcType.Pedestrian));
    }

    protected override void OnUpdate()
    {
        // However high the camera flies: otherwise all would live right below it.
        var center = World.Read<LocalTransform>(World.EntityOf<CullPointTag>()).Position with { Y = 0 };
        var isNew = pace.IsNewAt(center);
        if (!isNew && Time.Now < nextSpawnTime)
            return;
        var config = World.Config<PedestrianSpawnerConfig>();
        nextSpawnTime = Time.Now + pace.Note(center, config.SpawnDelay);
        var isStart = isNew || people.Count == 0;
        lastCenter = center;
        var missing = config.MinPedestrianCount - SendAway(center, config.MaxDistance, isStart);
        var pavements = World.Single<PavementsReference>().Value;
        FindNear(pavements.Graph, center, config.MaxDistance);
        missing -= FillTalkAreas(pavements, config, isStart);
        if (missing <= 0)
            return;
        FindTaken(pavements);
        for (var left = isStart ? missing : Math.Min(missing, config.MaxSpawnCountByIteration); left > 0 && near.Count > 0; left--)
            if (Find(pavements, isStart) is var (from, to, place))
                if (pavements.Graph[from].Type == PedestrianNodeType.Default
                    && World.Random.NextSingle() < config.TalkingPedestrianSpawnChance)
                    SpawnGroup(from, to, place, config.TalkTime);
                else
                    Spawn(from, to, new LocalTransform(place, Facing(pavements.Graph[to].Position - place)),
                        new StateComponent(pavements.Graph.IsCrossing(from, to) ? ActionState.CrossingTheRoad
                            : ActionState.MovingToNextTargetPoint));
    }

    /// Where people like to stand together they do so when one comes there, until they have talked enough. Returns how many have come.
    int FillTalkAreas(Pavements pavements, PedestrianSpawnerConfig config, bool isStart)
    {
        var come = 0;
        talkAreas.IntersectWith(areas);
        foreach (var node in areas)
            if (!talkAreas.Contains(node) && (isStart || !PoolEntitySystem.IsSeen(pavements.Graph[node].Position)))
            {
                talkAreas.Add(node);
                come += SpawnGroup(node, pavements.Graph.GetConnected(node)[0], pavements.Graph[node].Position, config.TalkAreaTime);
            }
        return come;
    }

    void FindNear(PedestrianGraph graph, Vector3 center, float reach)
    {
        if (known != graph.Changes)
        {
            known = graph.Changes;
            nodes.Clear();
            foreach (var node in graph.All)
                nodes.Add(graph[node].Position, node);
            nodes.Sort();
        }
        near.Clear();
        areas.Clear();
        // Who lives all over the city lives in each of its squares once.
        var (around, all) = (MathF.Min(reach, 2000), reach * reach);
        foreach (var node in nodes.Around(center, around))
            if (Vector3.DistanceSquared(graph[node].Position with { Y = 0 }, center) < all)
            {
                if (graph[node].ChanceToSpawn > 0 && graph.GetConnected(node).Length > 0)
                    near.Add(node);
                if (graph[node].Type == PedestrianNodeType.TalkArea && graph.GetConnected(node).Length > 0)
                    areas.Add(node);
            }
    }

    /// Returns how many stay.
    int SendAway(Vector3 center, float maxDistance, bool isStart)
    {
        var count = people.Count;
        var commands = Commands<EndInitializationCommands>();
        foreach (var rows in people)
        {
            var transforms = rows.Read<LocalTransform>();
            var states = rows.Read<StateComponent>();
            foreach (var i in rows)
                if ((Vector3.DistanceSquared(transforms[i].Position with { Y = 0 }, center) > maxDistance * maxDistance * 1.1f
                    || states[i].ActionState == ActionState.Fallen && Time.Now > states[i].Until)
                    && (isStart || !PoolEntitySystem.IsSeen(transforms[i].Position)))
                {
                    commands.Destroy(rows.Entities[i]);
                    count--;
                }
        }
        return count;
    }

    (int From, int To, Vector3 Place)? Find(Pavements pavements, bool isStart)
    {
        for (var i = 0; i < MostTries; i++)
        {
            var from = near[World.Random.Next(near.Count)];
            var to = pavements.ChooseNext(from, -1, World.Random);
            // Out of doors people come also while one looks, but not all at once.
            if (pavements.Graph[from].Type == PedestrianNodeType.House)
                if (isStart)
                    continue;
                else
                    return (from, to, pavements.Graph[from].Position);
            // Nobody begins in the middle of a road.
            if (pavements.Graph.IsCrossing(from, to))
                continue;
            var place = Vector3.Lerp(pavements.Graph[from].Position, pavements.PointAt(to, from, World.Random), World.Random.NextSingle());
            if ((isStart || pace.Allows(Vector3.Distance(place, lastCenter), World.Config<PedestrianSpawnerConfig>().MaxDistance)
                || !PoolEntitySystem.IsSeen(place)) && !IsTaken(place))
                return (from, to, place);
        }
        return null;
    }

    void FindTaken(Pavements pavements)
    {
        taken.Clear();
        foreach (var area in talkAreas)
            taken.Add(pavements.Graph[area].Position);
        foreach (var rows in onFoot)
            foreach (var i in rows)
                if (rows.Read<NpcTypeComponent>()[i].Type == NpcType.Player
                    || rows.Has<StateComponent>() && rows.Read<StateComponent>()[i].ActionState == ActionState.Talking)
                    taken.Add(rows.Read<LocalTransform>()[i].Position);
    }

    bool IsTaken(Vector3 place)
    {
        foreach (var other in taken)
            if (Vector3.DistanceSquared(other, place) < RoomOfOthers * RoomOfOthers)
                return true;
        return false;
    }

    /// They stand round a point, all turned to it.
    int SpawnGroup(int from, int to, Vector3 center, Vector2 time)
    {
        var count = World.Random.Next(SmallestGroup, LargestGroup + 1);
        var turn = World.Random.NextSingle() * MathF.Tau;
        var until = Time.Now + float.Lerp(time.X, time.Y, World.Random.NextSingle());
        taken.Add(center);
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(turn + i * MathF.Tau / count);
            var aside = new Vector3(sin, 0, cos) * TalkDistance;
            Spawn(from, to, new LocalTransform(center + aside, Facing(-aside)), new StateComponent(ActionState.Talking, until));
        }
        return count;
    }

    void Spawn(int from, int to, in LocalTransform place, in StateComponent state, CrowdMove before = CrowdMove.Stand,
        PedestrianSkinComponent? looks = null, HealthComponent? health = null)
    {
        var settings = World.Config<PedestrianSettingsConfig>();
        var pace = World.Random.NextSingle();
        var size = float.Lerp(settings.Size.X, settings.Size.Y, World.Random.NextSingle());
        var commands = Commands<EndInitializationCommands>();
        var person = commands.Instantiate(template);
        commands.Set(person, new LocalTransform(place.Position, place.Rotation, size));
        commands.Set(person, state);
        commands.Set(person, new DestinationComponent
        {
            DestinationNode = to, PreviousDestinationNode = from,
            Value = World.Single<PavementsReference>().Value.PointAt(to, from, World.Random),
        });
        commands.Set(person, new PedestrianMovementSettings
        {
            WalkingValue = float.Lerp(settings.WalkingSpeed.X, settings.WalkingSpeed.Y, pace),
            RunningValue = float.Lerp(settings.RunningSpeed.X, settings.RunningSpeed.Y, pace),
        });
        commands.Set(person, looks ?? World.Config<CrowdCatalogue>().Draw(World.Random));
        if (health is { } own)
        {
            commands.Set(person, own);
            commands.Switch<AliveTag>(person, own.IsAlive);
        }
        commands.Set(person, new AnimationStateComponent { Move = before, Share = World.Random.NextSingle(), Change = 1 });
    }

    static Quaternion Facing(Vector3 way) => Quaternion.CreateFromYawPitchRoll(MathF.Atan2(way.X, way.Z), 0, 0);
}
