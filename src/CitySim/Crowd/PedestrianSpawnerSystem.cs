using CitySim.Crowd.Bodies;
using CitySim.Damage;
using CitySim.Navigation;
using CitySim.Roads.Records;

namespace CitySim.Crowd;

/// <summary>Keeps the wanted number of people around the player. They appear and disappear where the player doesn't see it.</summary>
[UpdateIn<SpawnerGroup>]
public sealed class PedestrianSpawnerSystem : GameSystem
{
    /// <summary>Number of random places that are tried for one person.</summary>
    const int MostTries = 60;

    /// <summary>Factor on the wanted number of people above which some are removed.</summary>
    const float Crowded = 1.25f;

    /// <summary>Distance in metres from the player beyond which people can be removed unnoticed.</summary>
    const float Missed = 40;

    const int SmallestGroup = 2, LargestGroup = 4;

    /// <summary>Distance in metres from the centre of a talking group to each of its members.</summary>
    internal const float TalkDistance = 0.6f;

    /// <summary>Distance in metres around players and talking groups within which nobody appears.</summary>
    const float RoomOfOthers = 1.8f;

    /// <summary>All nodes by grid square.</summary>
    readonly GroundSquares<int> nodes = new(side: 64);
    /// <summary>Nodes near the player where walking people may appear.</summary>
    readonly List<int> near = [];
    /// <summary>Nodes near the player where people may stay, such as seats.</summary>
    readonly HashSet<int> places = [];
    readonly List<Vector3> taken = [];

    /// <summary>For each place where people may stay, the number of the last stay for which people have appeared.</summary>
    readonly Dictionary<int, long> stays = [];

    SharedChance chance = null!;

    Query people = null!, onFoot = null!;
    Entity template;
    double nextSpawnTime;
    int known = -1;
    Vector3 lastCenter;
    Pace pace;

    /// <summary>Places of characters outside the crowd, where nobody appears.</summary>
    public IReadOnlyList<Vector3> Homes { get; set; } = [];

    /// <summary>
    /// Lets a person come out of the door of a bus or car and walk on from this node. Without <paramref name="looks"/>, the look is random.
    /// With a <paramref name="health"/> of 0, the person falls dead.
    /// </summary>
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

    /// <summary>
    /// Removes all people within this distance at once, even in view of the player. New ones appear elsewhere unless fewer are wanted.
    /// </summary>
    public void SendAway(Vector3 place, float distance)
    {
        if (World.CountOf<PavementsReference>() == 0)
            return;
        var commands = Commands<EndInitializationCommands>();
        var pavements = World.Single<PavementsReference>().Value;
        foreach (var rows in people)
            foreach (var i in rows)
                if (Vector3.DistanceSquared(rows.Read<LocalTransform>()[i].Position, place) < distance * distance)
                    Remove(rows, i, pavements, commands);
    }

    protected override void OnCreate()
    {
        Require<PavementsReference>();
        Require<CullPointTag>();
        chance = new SharedChance(World, kind: 2);
        people = Query().All<StateComponent, DestinationComponent, LocalTransform>();
        onFoot = Query().All<NpcTypeComponent, LocalTransform>();
    }

    protected override void OnStartRunning()
    {
        // After a pause, the streets are filled as for a player who has just arrived.
        pace = default;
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
        // The height of the camera is ignored: from high above, only the area right below it would have people.
        var center = World.CullPoint with { Y = 0 };
        var isNew = pace.IsNewAt(center);
        if (!isNew && Time.Now < nextSpawnTime)
            return;
        var config = World.Config<PedestrianSpawnerConfig>();
        nextSpawnTime = Time.Now + pace.Note(center, config.SpawnDelay);
        var isStart = isNew || people.Count == 0;
        lastCenter = center;
        var wanted = (int)(config.MinPedestrianCount * Bustle.People);
        var missing = wanted - SendAway(center, config.MaxDistance, isStart,
            most: Bustle.People < 1 ? (int)(wanted * Crowded) : int.MaxValue);
        var pavements = World.Single<PavementsReference>().Value;
        FindNear(pavements.Graph, center, config.MaxDistance);
        // Neighbours (NPCs that the game controls) also populate the streets, so fewer pedestrians are needed.
        missing -= FindTaken(center, config.MaxDistance);
        missing -= FillPlaces(pavements, config, isStart, most: missing / 2);
        if (missing <= 0)
            return;
        for (var left = isStart ? missing : Math.Min(missing, config.MaxSpawnCountByIteration); left > 0 && near.Count > 0; left--)
            if (Find(pavements, isStart) is var (from, to, place))
                Spawn(from, to, new LocalTransform(place, Facing(pavements.Graph[to].Position - place)),
                    new StateComponent(pavements.Graph.IsCrossing(from, to) ? ActionState.CrossingTheRoad
                        : ActionState.MovingToNextTargetPoint));
    }

    /// <summary>
    /// Puts people on seats, at shop windows and in talking groups, the same for all players. Returns the number of people who have
    /// appeared.
    /// </summary>
    int FillPlaces(Pavements pavements, PedestrianSpawnerConfig config, bool isStart, int most)
    {
        var (come, isWet) = (0, PedestrianNodeSystem.IsWet);
        foreach (var node in stays.Keys)
            if (!places.Contains(node))
                stays.Remove(node);
        foreach (var node in places)
        {
            if (!Bustle.Includes(node, Bustle.People))
                continue;
            ref readonly var data = ref pavements.Graph[node];
            var isFull = come >= most && !(isStart && data.Type == PedestrianNodeType.TalkArea) && !data.HasOwnPeople;
            if (isFull || isWet && data.IsOpenSeat || Staying(data.Type, config) is not var (state, share)
                || chance.Find(node, share, data.StayTime != default ? data.StayTime : config.StayTime) is not { } stay
                // A talk area with settings of its own is filled only once, and again after the player has been away.
                || (data.HasOwnPeople ? stays.ContainsKey(node) : stays.GetValueOrDefault(node) == stay.Number)
                || !isStart && !data.CanSpawnInView && PoolEntitySystem.IsSeen(data.Position))
                continue;
            stays[node] = stay.Number;
            if (IsTaken(data.Position))
                continue;
            chance.Begin(node, stay);
            var here = Stay(pavements, node, new StateComponent(state, Time.Now + stay.Left) { Since = Time.Now - stay.Since });
            come += data.HasOwnPeople ? 0 : here;
            chance.End();
        }
        return come;
    }

    /// <summary>Returns what people do at a node of this type, and in which share of the time; null if nothing.</summary>
    static (ActionState, float)? Staying(PedestrianNodeType type, PedestrianSpawnerConfig config) => type switch
    {
        PedestrianNodeType.TalkArea => (ActionState.Talking, 1),
        PedestrianNodeType.Default => (ActionState.Talking, config.TalkingPedestrianSpawnChance),
        PedestrianNodeType.Sit => (ActionState.Sitting, config.SeatedShare),
        PedestrianNodeType.Idle => (ActionState.Idle, config.WindowShare),
        _ => null,
    };

    int Stay(Pavements pavements, int node, in StateComponent state)
    {
        ref readonly var place = ref pavements.Graph[node];
        var next = pavements.Graph.GetConnected(node)[0];
        if (state.ActionState == ActionState.Talking)
            return pavements.Graph.IsCrossing(node, next) ? 0 : SpawnGroups(node, next, state);
        if (!pavements.TryEnter(node))
            return 0;
        Spawn(next, node, new LocalTransform(pavements.PointAt(node, next, World.Random), Facing(place.Ahead)), state);
        return 1;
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
        places.Clear();
        // The grid repeats its buckets, so a larger radius would find the same node several times.
        var (around, all) = (MathF.Min(reach, 2000), reach * reach);
        foreach (var node in nodes.Around(center, around))
            if (Vector3.DistanceSquared(graph[node].Position with { Y = 0 }, center) < all)
            {
                if (graph[node].ChanceToSpawn > 0 && graph.GetConnected(node).Length > 0)
                    near.Add(node);
                if (graph.GetConnected(node).Length > 0 && graph[node].Type is PedestrianNodeType.TalkArea or PedestrianNodeType.Default
                    or PedestrianNodeType.Sit or PedestrianNodeType.Idle)
                    places.Add(node);
            }
    }

    /// <summary>
    /// Removes people who are too far away, have been dead for long enough or are too many, and at the start those whose stay at a place
    /// ended during a pause. Returns the number of people who remain and count.
    /// </summary>
    int SendAway(Vector3 center, float maxDistance, bool isStart, int most)
    {
        var count = people.Count;
        var commands = Commands<EndInitializationCommands>();
        var pavements = World.Single<PavementsReference>().Value;
        foreach (var rows in people)
        {
            var transforms = rows.Read<LocalTransform>();
            var destinations = rows.Read<DestinationComponent>();
            var states = rows.Read<StateComponent>();
            foreach (var i in rows)
            {
                var counts = states[i].ActionState != ActionState.Talking
                    || !pavements.Graph[destinations[i].PreviousDestinationNode].HasOwnPeople;
                var away = Vector3.DistanceSquared(transforms[i].Position with { Y = 0 }, center);
                if ((away > maxDistance * maxDistance * 1.1f || count > most && away > Missed * Missed
                    || (isStart || states[i].ActionState == ActionState.Fallen) && Time.Now > states[i].Until)
                    && (isStart || !PoolEntitySystem.IsSeen(transforms[i].Position)))
                {
                    Remove(rows, i, pavements, commands);
                    counts = false;
                }
                count -= counts ? 0 : 1;
            }
        }
        return count;
    }

    /// <summary>Removes a person with the next commands, and frees the person's place now.</summary>
    static void Remove(in Rows rows, int row, Pavements pavements, CommandBuffer commands)
    {
        ref var state = ref rows.Write<StateComponent>()[row];
        pavements.LeavePlace(state, rows.Read<DestinationComponent>()[row]);
        // The place must not be freed again if the person is sent away twice before the commands run.
        state.ActionState = ActionState.Waiting;
        commands.Destroy(rows.Entities[row]);
    }

    (int From, int To, Vector3 Place)? Find(Pavements pavements, bool isStart)
    {
        for (var i = 0; i < MostTries; i++)
        {
            var from = near[World.Random.Next(near.Count)];
            var to = pavements.ChooseNext(from, -1, World.Random);
            // People may come out of houses in view of the player, but not all at once at the start.
            if (pavements.Graph[from].Type == PedestrianNodeType.House)
                if (isStart)
                    continue;
                else
                    return (from, to, pavements.Graph[from].Position);
            // Nobody appears in the middle of a road.
            if (pavements.Graph.IsCrossing(from, to))
                continue;
            var place = Vector3.Lerp(pavements.Graph[from].Position, pavements.PointAt(to, from, World.Random), World.Random.NextSingle());
            if ((isStart || pace.Allows(Vector3.Distance(place, lastCenter), World.Config<PedestrianSpawnerConfig>().MaxDistance)
                || pavements.Graph[from].CanSpawnInView || !PoolEntitySystem.IsSeen(place)) && !IsTaken(place))
                return (from, to, place);
        }
        return null;
    }

    /// <summary>Collects the places where nobody may appear. Returns the number of neighbours nearby.</summary>
    int FindTaken(Vector3 center, float reach)
    {
        var neighbours = 0;
        taken.Clear();
        foreach (var rows in onFoot)
            foreach (var i in rows)
            {
                var type = rows.Read<NpcTypeComponent>()[i].Type;
                neighbours += type == NpcType.Npc ? 1 : 0;
                if (type is NpcType.Player or NpcType.Npc
                    || rows.Has<StateComponent>() && rows.Read<StateComponent>()[i].ActionState == ActionState.Talking)
                    taken.Add(rows.Read<LocalTransform>()[i].Position);
            }
        foreach (var home in Homes)
            if (Vector3.DistanceSquared(home, center) < reach * reach)
                taken.Add(home);
        return neighbours;
    }

    bool IsTaken(Vector3 place)
    {
        foreach (var other in taken)
            if (Vector3.DistanceSquared(other, place) < RoomOfOthers * RoomOfOthers)
                return true;
        return false;
    }

    /// <summary>Creates the groups of a talk area. A single group stands at its centre.</summary>
    int SpawnGroups(int node, int next, in StateComponent state)
    {
        ref readonly var area = ref World.Single<PavementsReference>().Value.Graph[node];
        if (area.MostGroups <= 1)
            return SpawnGroup(node, next, area.Position, state);
        var come = 0;
        for (var left = World.Random.Next(area.LeastGroups, area.MostGroups + 1); left > 0; left--)
            come += SpawnGroup(node, next, area.DrawPoint(World.Random), state);
        return come;
    }

    /// <summary>Creates a group of people in a circle, facing each other.</summary>
    int SpawnGroup(int from, int to, Vector3 center, in StateComponent state)
    {
        var count = World.Random.Next(SmallestGroup, LargestGroup + 1);
        var turn = World.Random.NextSingle() * MathF.Tau;
        taken.Add(center);
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(turn + i * MathF.Tau / count);
            var aside = new Vector3(sin, 0, cos) * TalkDistance;
            Spawn(from, to, new LocalTransform(center + aside, Facing(-aside)), state);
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
            Heading = World.Single<PavementsReference>().Value.Graph[to].Heading,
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
