/*
 * Builds the pedestrian graph in three steps: Bake drops points without a known neighbour, numbers
 * the rest, and has Describe turn each into node data. Connections and crossed lanes go into one
 * shared list, of which each node keeps only ranges. Calling lightOf makes RoadBaker add
 * pedestrian lights to its list, so Bake has to run before the road graph copies that list.
 * AtPlaces is filled on the way and is read afterwards to link parking places to pavements.
 */
using CitySim.Crowd;
using CitySim.Roads.Records;

namespace CitySim.Roads.Baking;

/// <summary>Turns the records of pavements into the graph on which people walk.</summary>
sealed class PavementBaker(RoadNetwork network, UsableRoads roads, Func<int, int, int> lightOf, Action<string> report)
{
    /// <summary>
    /// Neighbours and crossed paths of the nodes, one run after another. Entries must not be moved
    /// or removed, since the slices refer to them by position.
    /// </summary>
    readonly List<int> related = [];

    /// <summary>For each path, its start and its length in metres: a quick test of whether it can reach a crosswalk.</summary>
    readonly (Vector3 Start, float Length)[] reaches = [.. roads.Paths.Select(static path => (path.Waypoints[0].Position, path.Length))];

    /// <summary>Numbers of the pavement nodes where people get into a parked car, by the id of the parking node.</summary>
    internal Dictionary<int, int> AtPlaces { get; } = [];

    /// <summary>Bakes the pavement graph. Nodes of the same section get consecutive numbers.</summary>
    internal PedestrianGraph Bake(SectionPlan? sections)
    {
        // Contains the ids of dropped points too, so a point whose only neighbour is dropped still
        // passes IsUsable. Describe leaves out that connection later.
        var known = network.PedestrianNodes.Select(static node => node.Id).ToHashSet();
        // ToList makes IsUsable run once per point; a lazy query would repeat its reports on each
        // pass.
        var usable = network.PedestrianNodes.Where(node => IsUsable(node, known)).ToList();
        if (sections != null)
            usable = [.. usable.OrderBy(node => sections.SectionAt(node.Position))];
        // A number is the position in the final order, so sorting has to come first. Ids must be
        // unique, as ToDictionary throws on a duplicate.
        var numbers = usable.Index().ToDictionary(static entry => entry.Item.Id, static entry => entry.Index);
        foreach (var node in usable.Where(static node => node.Type == PedestrianNodeType.CarParking))
            AtPlaces[node.TrafficNode] = numbers[node.Id];
        // Arguments are evaluated from left to right, so Describe has filled the shared list
        // before it is copied.
        return new PedestrianGraph([.. usable.Select(node => Describe(node, usable, numbers))], [.. related]);
    }

    bool IsUsable(PedestrianNode node, HashSet<int> known)
    {
        var leadsOn = node.Connections.Exists(known.Contains);
        if (!leadsOn)
            report($"Pavement point {node.Id} leads nowhere and is left out.");
        return leadsOn;
    }

    PedestrianNodeData Describe(PedestrianNode node, List<PedestrianNode> all, Dictionary<int, int> numbers)
    {
        // Only the ends of crosswalks belong to a crossroad.
        var isCrosswalk = node is { Type: PedestrianNodeType.Default, Crossroad: > 0 };
        // Stays -1 without a light group, and lightOf may return -1 too. In both cases the
        // crosswalk gets its crossed paths instead.
        var light = isCrosswalk && node.LightGroup >= 0 ? lightOf(node.Crossroad, node.LightGroup) : -1;
        return new PedestrianNodeData
        {
            Position = node.Position, Heading = node.Heading, Type = node.Type, Width = node.Width, Weight = node.Weight,
            Shape = node.Shape, Height = node.Shape == NodeShape.Rectangle ? node.Height : node.Width,
            ChanceToSpawn = node.ChanceToSpawn, Capacity = node.Capacity, StayTime = node.StayTime,
            LeastGroups = node.Groups.Least, MostGroups = Math.Max(node.Groups.Least, node.Groups.Most),
            CanSpawnInView = node.CanSpawnInView, AchieveDistance = node.AchieveDistance,
            Crosswalk = isCrosswalk ? node.TrafficNode : -1,
            Light = light,
            TrafficNode = isCrosswalk ? 0 : node.TrafficNode,
            Connected = Add(node.Connections.Where(other => numbers.TryGetValue(other, out var number) && LeadsBack(all[number], node))
                .Select(other => numbers[other])),
            CrossedPaths = Add(isCrosswalk && light < 0 ? CrossedFrom(node, all, numbers) : []),
        };
    }

    /// <summary>Returns whether the connection also leads back or is marked as one-way. Reports it otherwise.</summary>
    bool LeadsBack(PedestrianNode there, PedestrianNode here)
    {
        var isSound = there.Connections.Contains(here.Id) || here.OneWay.Contains(there.Id);
        if (!isSound)
            report($"The pavement from point {here.Id} to {there.Id} has no way back and is left out.");
        return isSound;
    }

    IEnumerable<int> CrossedFrom(PedestrianNode node, List<PedestrianNode> all, Dictionary<int, int> numbers)
    {
        // The far end is the first usable neighbour with the same type and traffic node. Without
        // one, the result is empty and nothing is reported.
        var over = node.Connections.Where(numbers.ContainsKey).Select(other => all[numbers[other]])
            .FirstOrDefault(other => other.Type == node.Type && other.TrafficNode == node.TrafficNode);
        if (over == null)
            return [];
        var crossed = new List<int>();
        var width = Vector3.Distance(node.Position, over.Position);
        // A crossing lies at most the path's length from its start and at most the crosswalk's
        // width from the node. With a path of 30 m and a crosswalk of 8 m, a start more than 38 m
        // away is skipped.
        for (var path = 0; path < reaches.Length; path++)
            // Skips lanes that are too far away to reach the crosswalk.
            if (Vector3.Distance(reaches[path].Start, node.Position) <= reaches[path].Length + width
                && Crosses(roads.Paths[path], node.Position, over.Position))
                crossed.Add(path);
        if (crossed.Count == 0)
            report($"The crosswalk from {node.Id} to {over.Id} doesn't cross a lane.");
        return crossed;
    }

    static bool Crosses(LanePath path, Vector3 from, Vector3 to)
    {
        for (var i = 1; i < path.Waypoints.Count; i++)
            if (Meet(path.Waypoints[i - 1].Position, path.Waypoints[i].Position, from, to))
                return true;
        return false;
    }

    /// <summary>
    /// Each segment must have its ends on opposite sides of the other, which makes both products
    /// negative. For (0, 0) to (10, 0) and (5, -5) to (5, 5) in x and z, both are -50 · 50. Merely
    /// touching gives 0 and doesn't count.
    /// </summary>
    static bool Meet(Vector3 a, Vector3 b, Vector3 c, Vector3 d) =>
        Side(a, b, c) * Side(a, b, d) < 0 && Side(c, d, a) * Side(c, d, b) < 0;

    /// <summary>
    /// Cross product on the ground plane: its sign tells the side of the line, and 0 means on it.
    /// Height is ignored.
    /// </summary>
    static float Side(Vector3 from, Vector3 to, Vector3 place) =>
        (to.X - from.X) * (place.Z - from.Z) - (to.Z - from.Z) * (place.X - from.X);

    /// <summary>
    /// The start is taken before appending; an empty sequence gives a slice of length 0.
    /// </summary>
    Slice Add(IEnumerable<int> more)
    {
        var start = related.Count;
        related.AddRange(more);
        return new Slice(start, related.Count - start);
    }
}
