using CitySim.Crowd;
using CitySim.Roads.Records;
using CitySim.Roads.Streaming;

namespace CitySim.Roads.Baking;

/// <summary>Turns the records of a city's streets into the road graph and the traffic lights of the simulation.</summary>
public sealed class RoadBaker
{
    /// <summary>
    /// If a path joins another one and both end within this distance in metres of each other, the first continues with the successors of
    /// the second.
    /// </summary>
    const float Joined = 5;

    /// <summary>Speed limit in km/h for records without one.</summary>
    const float DefaultSpeed = 60;

    /// <summary>Seconds at the start of a green light during which pedestrians may start to cross.</summary>
    const float SettingOut = 7;

    readonly Action<string> report;
    readonly UsableRoads roads;
    readonly AreaBaker areas;
    readonly Dictionary<(int Crossroad, int Group), int> lightNumbers = [];
    readonly Dictionary<int, int> walkerLights = [];

    /// <summary>For each light that people obey, the nodes whose roads they cross.</summary>
    readonly ILookup<(int Crossroad, int Group), int> crossed;

    readonly List<LightCycle> lights = [];
    readonly List<RouteNodeData> nodes = [];
    readonly List<int> related = [];
    readonly List<IntersectPathInfo> intersections = [];
    readonly List<ParkingPlace> places = [];
    readonly Dictionary<int, int> placeNumbers = [];

    RoadBaker(RoadNetwork network, Action<string> report, SectionPlan? sections)
    {
        this.report = report;
        roads = new UsableRoads(network, report, sections);
        areas = new AreaBaker(roads, report);
        areas.AddGates(network, lights);
        crossed = network.PedestrianNodes.ToLookup(static node => (node.Crossroad, node.LightGroup), static node => node.TrafficNode);
        foreach (var crossroad in network.Crossroads)
            foreach (var (index, group) in crossroad.LightGroups.Index())
                if (CycleOf(group, crossroad) is var cycle && Array.Exists(cycle, static phase => phase.Duration > 0))
                {
                    lightNumbers[(crossroad.Id, index)] = lights.Count;
                    lights.Add(new LightCycle(cycle, crossroad.Id, index, group.TriggerDistance));
                }
                else
                    report($"Light group {index} of crossroad {crossroad.Id} has no phases and is ignored.");
    }

    /// <summary>
    /// Returns the phases of a light. If one group of a crossroad waits for approaching vehicles, none of its groups follows the clock.
    /// </summary>
    static LightPhase[] CycleOf(LightGroup group, Crossroad crossroad) =>
        group.TriggerDistance > 0 ? [new LightPhase(LightState.Red, 1)]
        : crossroad.LightGroups.Exists(static other => other.TriggerDistance > 0) ? [new LightPhase(LightState.Green, 1)]
        : [.. group.Cycle];

    /// <summary>
    /// Bakes the whole road network into the world. Each fault in the records is reported once with its id, and only the faulty record is
    /// left out.
    /// </summary>
    public static void Bake(RoadNetwork network, EntityWorld world, Action<string> report) => Bake(network, world, report, null);

    /// <summary>Bakes a large city in sections that are loaded around the player. The world keeps only what is needed everywhere.</summary>
    public static RoadSection[] BakeSections(RoadNetwork network, EntityWorld world, Action<string> report, float cellSize = 64)
    {
        var plan = new SectionPlan(network, cellSize);
        var baker = Bake(network, world, report, plan);
        ref var streets = ref world.Write<PathGraphReference>(world.EntityOf<PathGraphReference>());
        ref var pavements = ref world.Write<PedestrianGraphReference>(world.EntityOf<PedestrianGraphReference>());
        var cutter = new SectionBaker(streets.Graph, pavements.Graph);
        var sections = plan.Describe(baker.roads.Paths, pavements.Graph);
        streets.Graph = PathGraph.Of(baker.roads.Paths.Count, [.. baker.lights], [.. baker.places]);
        pavements.Graph = PedestrianGraph.Of(pavements.Graph.Count);
        world.Add(world.EntityOf<PathGraphReference>(), new RoadSections { All = sections });
        return [.. sections.Select(cutter.Cut)];
    }

    static RoadBaker Bake(RoadNetwork network, EntityWorld world, Action<string> report, SectionPlan? sections)
    {
        var baker = new RoadBaker(network, report, sections);
        var streets = world.Create();
        // The pavement baker adds the pedestrian lights.
        var pavements = new PavementBaker(network, baker.roads, baker.LightForWalkers, report);
        world.Add(streets, new PedestrianGraphReference { Graph = pavements.Bake(sections) });
        baker.FindPlaces(network, pavements.AtPlaces);
        var graph = baker.MakeGraph();
        world.Add(streets, new PathGraphReference { Graph = graph });
        baker.areas.Bake(network, graph, world);
        foreach (var crossroad in network.Crossroads)
            foreach (var (index, group) in crossroad.LightGroups.Index())
                if (baker.lightNumbers.TryGetValue((crossroad.Id, index), out var light))
                {
                    foreach (var head in group.Heads)
                        AddFrame(head, new LightFrameData { Light = light, Arm = head.Arm, IsArrow = group.IsArrow });
                    // Lamps for pedestrians are left out at a light that no crosswalk uses.
                    if (baker.walkerLights.TryGetValue(light, out var walkers))
                        foreach (var head in group.WalkerHeads)
                            AddFrame(head, new LightFrameData { Light = walkers, IsForWalkers = true });
                }
        new RouteBaker(network, baker.roads, report).Bake(world);
        return baker;

        void AddFrame(LightHead head, LightFrameData data)
        {
            var frame = world.Create();
            world.Add(frame, new LocalTransform(head.Position, Angles.ToRotation(new Vector3(0, head.Heading, 0))));
            world.Add(frame, data);
        }
    }

    /// <summary>
    /// Returns the number of the pedestrian light that belongs to a car light. It is green only while there is enough time to reach the
    /// other side.
    /// </summary>
    int LightForWalkers(int crossroad, int group)
    {
        if (!lightNumbers.TryGetValue((crossroad, group), out var cars))
            return -1;
        if (walkerLights.TryGetValue(cars, out var light))
            return light;
        lights.Add(new LightCycle(PhasesForWalkers(lights[cars].Phases, crossroad, group), crossroad, group, isForWalkers: true));
        return walkerLights[cars] = lights.Count - 1;
    }

    LightPhase[] PhasesForWalkers(LightPhase[] phases, int crossroad, int group)
    {
        // A light with a single phase only changes when a vehicle comes. Until then, people may cross roads that are red as well.
        if (phases.Length == 1)
            return [new LightPhase(crossed[(crossroad, group)].All(IsRed) ? LightState.Green : LightState.Red, 1)];
        // The green phase at the end of a cycle continues at its start.
        var left = phases[^1] is { State: LightState.Green } last ? MathF.Max(SettingOut - last.Duration, 0) : SettingOut;
        var cycle = new List<LightPhase>();
        foreach (var phase in phases)
        {
            var green = phase.State == LightState.Green ? MathF.Min(phase.Duration, left) : 0;
            left = phase.State == LightState.Green ? left - green : SettingOut;
            cycle.AddRange([new LightPhase(LightState.Green, green), new LightPhase(LightState.Red, phase.Duration - green)]);
        }
        return [.. cycle];

        bool IsRed(int node) => lightNumbers.TryGetValue((crossroad, roads.LightGroupOf(node)), out var light)
            && lights[light].Phases is [{ State: LightState.Red }];
    }

    void FindPlaces(RoadNetwork network, Dictionary<int, int> pavements)
    {
        foreach (var node in network.Nodes.Where(static node => node.Type == TrafficNodeType.Parking))
        {
            var wayIn = roads.Paths.FindIndex(path => path.TargetNode == node.Id);
            var wayOut = roads.Paths.FindIndex(path => path.SourceNode == node.Id);
            if (wayIn < 0 || wayOut < 0)
                continue;
            placeNumbers[wayIn] = places.Count;
            places.Add(new ParkingPlace
            {
                Position = node.Position, WayIn = wayIn, WayOut = wayOut, PedestrianNode = pavements.GetValueOrDefault(node.Id, -1),
                Area = roads.Paths[wayOut].Waypoints.Exists(static point => point.IsBackwards) ? node.Crossroad : -1,
            });
        }
    }

    PathGraph MakeGraph() => new([.. roads.Paths.Select(Describe)], [.. nodes], [.. related], [.. intersections], [.. lights],
        [.. places]);

    PathData Describe(LanePath path)
    {
        var number = roads.NumberOf(path.Id);
        var lane = Lane.StartOf(path);
        var node = roads.NodeOf(lane);
        var own = Add(nodes, path.Waypoints.Select(point =>
            new RouteNodeData(point.Position, (point.SpeedLimit > 0 ? point.SpeedLimit : DefaultSpeed) / 3.6f,
                point.IsBackwards, point.IsSpawn, path.Groups & (point.Groups ?? path.Groups))));
        int[] beside = !CanBeLeft(path) ? [] : [.. new[] { -1, 1 }.SelectMany(step => roads.From(lane with { Index = lane.Index + step }))
            .Where(other => CanBeLeft(roads.Paths[other]) && roads.Paths[other].IsRail == path.IsRail)];
        return new PathData
        {
            NodeIndex = own.Start, NodeCount = own.Count, PathLength = path.Length, Priority = path.Priority,
            TrafficGroup = beside.Length > 0 ? path.Groups : OpenAllAlong(path),
            IsPartlyClosed = path.Waypoints.Exists(point => (path.Groups & ~(point.Groups ?? path.Groups)) != 0),
            Weight = roads.NodeOf(roads.EndOf(path)).Weight, ChanceToSpawn = node.ChanceToSpawn,
            EntersCrossroad = path.SourceSide == LaneSide.Right && roads.IsCrossroad(path.SourceNode),
            Light = path.LightGroup >= 0 ? LightAt(path.LightGroup) : path.SourceSide != LaneSide.Right ? -1
                : areas.Gates.TryGetValue(path.SourceNode, out var gate) ? gate : LightAt(node.LightGroup),
            EndsInPause = path.TargetPath == 0 && roads.NodeOf(roads.EndOf(path)).Type == TrafficNodeType.Idle,
            EndsOutside = path.TargetPath == 0 && UsableRoads.IsOutside(roads.NodeOf(roads.EndOf(path))),
            ConnectedPathIndex = roads.NumberOf(path.TargetPath),
            Place = placeNumbers.GetValueOrDefault(number, -1),
            Lane = roads.LaneBeside(path),
            Connected = Add(related, Next(path)),
            Neighbours = Add(related, roads.From(lane).Where(other => other != number)),
            Parallels = Add(related, beside),
            Intersections = Add(intersections, CrossingsOf(path)),
        };

        int LightAt(int group) => lightNumbers.GetValueOrDefault((node.Crossroad, group), -1);
    }

    /// <summary>
    /// Returns the groups that may use the whole path. They are the only ones allowed on a path without a lane beside it.
    /// </summary>
    static TrafficGroupType OpenAllAlong(LanePath path) =>
        path.Waypoints.Aggregate(path.Groups, static (groups, point) => groups & (point.Groups ?? groups));

    IEnumerable<int> Next(LanePath path)
    {
        if (path.TargetPath == 0)
            return roads.From(roads.EndOf(path));
        var joined = roads.Paths[roads.NumberOf(path.TargetPath)];
        return Vector3.Distance(path.Waypoints[^1].Position, joined.Waypoints[^1].Position) < Joined ? Next(joined) : [];
    }

    /// <summary>Returns whether cars may change lanes on the path, which they never do on a crossroad.</summary>
    static bool CanBeLeft(LanePath path) => !path.IsTurn && path.SourceSide == LaneSide.Left;

    IEnumerable<IntersectPathInfo> CrossingsOf(LanePath path)
    {
        foreach (var crossing in path.Crossings.OrderBy(static crossing => crossing.Segment)
            .ThenBy(crossing => Vector3.DistanceSquared(path.Waypoints[crossing.Segment].Position, crossing.Point)))
            if (roads.NumberOf(crossing.Path) is var other and >= 0)
                yield return new IntersectPathInfo(other, crossing.Point, crossing.Segment);
            else if (!roads.IsKnown(crossing.Path))
                report($"Path {path.Id} crosses path {crossing.Path}, which doesn't exist.");
    }

    static Slice Add<T>(List<T> all, IEnumerable<T> more)
    {
        var start = all.Count;
        all.AddRange(more);
        return new Slice(start, all.Count - start);
    }
}
