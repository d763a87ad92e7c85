using CitySim.Roads.Records;

namespace CitySim.Roads.Baking;

/// <summary>
/// The paths that cars can drive, in the order of their numbers in the graph. Unusable paths are reported once and left out.
/// </summary>
sealed class UsableRoads
{
    readonly Dictionary<int, TrafficNode> nodes;
    readonly Dictionary<int, int> numbers;
    readonly HashSet<int> known, crossroads;
    readonly ILookup<Lane, int> begins;

    /// <summary>Finds the usable paths. With a plan, paths of the same section get consecutive numbers.</summary>
    internal UsableRoads(RoadNetwork network, Action<string> report, SectionPlan? sections = null)
    {
        nodes = network.Nodes.ToDictionary(static node => node.Id);
        known = [.. network.Paths.Select(static path => path.Id)];
        crossroads = [.. network.Nodes.Where(static node => node.Type == TrafficNodeType.Default).GroupBy(static node => node.Crossroad)
            .Where(static group => group.Count() > 1).Select(static group => group.Key)];
        Paths = Without(WithoutClosedPlaces(network, report), FaultOf, report);
        for (var count = -1; count != Paths.Count;)
        {
            count = Paths.Count;
            var open = Paths.Select(static path => path.Id).ToHashSet();
            var starts = Paths.Select(Lane.StartOf).ToHashSet();
            Paths = Without(Paths, path => LeadsOn(path, open, starts) ? null : "ends where no path continues", report);
        }
        if (sections != null)
            Paths = sections.Sort(Paths);
        numbers = Paths.Index().ToDictionary(static path => path.Item.Id, static path => path.Index);
        begins = Paths.ToLookup(Lane.StartOf, path => numbers[path.Id]);
    }

    internal List<LanePath> Paths { get; }

    /// <summary>Returns the number of the path with this id, or -1 if it can't be driven.</summary>
    internal int NumberOf(int id) => numbers.GetValueOrDefault(id, -1);

    internal bool IsKnown(int id) => known.Contains(id);

    internal IEnumerable<int> From(Lane lane) => begins[lane];

    /// <summary>Returns whether several roads meet at the node.</summary>
    internal bool IsCrossroad(int node) => crossroads.Contains(nodes[node].Crossroad);

    internal TrafficNode NodeOf(Lane lane) => nodes[lane.Node];

    /// <summary>Returns the light group of a node, or -1 if it has none.</summary>
    internal int LightGroupOf(int node) => nodes.TryGetValue(node, out var known) ? known.LightGroup : -1;

    /// <summary>Returns whether cars disappear at the node.</summary>
    internal static bool IsOutside(TrafficNode node) => node.Type is TrafficNodeType.DestroyVehicle or TrafficNodeType.TriggerAndDestroy;

    /// <summary>
    /// Returns the path along the lane that this path leaves for a parking place or stop, or to which it returns; -1 if there is none.
    /// </summary>
    internal int LaneBeside(LanePath path)
    {
        if (path.TargetPath != 0)
            return NumberOf(path.TargetPath);
        if (IsAside(path.TargetNode))
            return From(Lane.StartOf(path)).Where(other => !IsAside(Paths[other].TargetNode) && !Paths[other].IsRail).FirstOrDefault(-1);
        return IsAside(path.SourceNode)
            ? Paths.FindIndex(other => !IsAside(other.SourceNode) && other is { SourceSide: LaneSide.Left, IsRail: false }
            && other.TargetNode == path.TargetNode && other.TargetLane == path.TargetLane) : -1;

        bool IsAside(int node) => nodes.TryGetValue(node, out var place)
            && place.Type is TrafficNodeType.Parking or TrafficNodeType.TrafficPublicStop;
    }

    /// <summary>
    /// Returns the lane on which the path ends. For a path that joins another one, that is the lane where the other begins.
    /// </summary>
    internal Lane EndOf(LanePath path)
    {
        if (path.TargetPath != 0)
            return Lane.StartOf(Paths[NumberOf(path.TargetPath)]);
        var (node, side) = path.ArrivalAt(nodes);
        return new Lane(node.Id, side, path.TargetLane);
    }

    static List<LanePath> WithoutClosedPlaces(RoadNetwork network, Action<string> report)
    {
        var places = network.Nodes.Where(static node => node.Type == TrafficNodeType.Parking).Select(static node => node.Id).ToHashSet();
        var ends = network.Paths.Select(static path => path.TargetNode).ToHashSet();
        var starts = network.Paths.Select(static path => path.SourceNode).ToHashSet();
        foreach (var place in places.Where(place => !ends.Contains(place) || !starts.Contains(place)))
            report($"The parking place {place} has no way {(ends.Contains(place) ? "out" : "in")} and isn't used.");
        return network.Paths.FindAll(path => !(places.Contains(path.TargetNode) && !starts.Contains(path.TargetNode)
            || places.Contains(path.SourceNode) && !ends.Contains(path.SourceNode)));
    }

    static List<LanePath> Without(List<LanePath> paths, Func<LanePath, string?> faultOf, Action<string> report) => [.. paths.Where(path =>
    {
        var fault = faultOf(path);
        if (fault != null)
            report($"Path {path.Id} {fault} and isn't used.");
        return fault == null;
    })];

    string? FaultOf(LanePath path) =>
        path.Waypoints.Count < 2 ? "has fewer than two points"
        : !float.IsFinite(path.Length) || path.Length == 0 ? "has no length"
        : !nodes.TryGetValue(path.SourceNode, out var source) || path.SourceLane >= source.LanesOn(path.SourceSide) ? "has no start lane"
        : path.TargetPath == 0 && !nodes.ContainsKey(path.TargetNode) ? "has no end node"
        : null;

    bool LeadsOn(LanePath path, HashSet<int> open, HashSet<Lane> starts)
    {
        if (path.TargetPath != 0)
            return open.Contains(path.TargetPath);
        var (node, side) = path.ArrivalAt(nodes);
        return IsOutside(node) || starts.Contains(new Lane(node.Id, side, path.TargetLane));
    }
}
