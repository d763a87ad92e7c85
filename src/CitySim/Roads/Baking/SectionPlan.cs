using CitySim.Roads.Records;

namespace CitySim.Roads.Baking;

/// To which cell of a large city each path belongs: that of the crossroad where it begins. Who leaves a lane, or comes back into it, goes
/// with that lane.
sealed class SectionPlan(RoadNetwork network, float cellSize)
{
    readonly Dictionary<int, TrafficNode> nodes = network.Nodes.ToDictionary(static node => node.Id);
    readonly Dictionary<int, Crossroad> crossroads = network.Crossroads.ToDictionary(static crossroad => crossroad.Id);
    readonly Dictionary<int, LanePath> paths = network.Paths.ToDictionary(static path => path.Id);
    readonly ILookup<(int, int), LanePath> ends = network.Paths.ToLookup(static path => (path.TargetNode, path.TargetLane));

    internal Vector3 CenterOf((int X, int Z) cell) => new Vector3(cell.X + 0.5f, 0, cell.Z + 0.5f) * cellSize;

    internal (int X, int Z) CellOf(LanePath path)
    {
        if (paths.TryGetValue(path.TargetPath, out var joined))
            return CellOf(joined);
        if (IsAside(path.SourceNode) && ends[(path.TargetNode, path.TargetLane)].FirstOrDefault(other =>
            !IsAside(other.SourceNode) && other is { SourceSide: LaneSide.Left, IsRail: false }) is { } lane)
            return CellOf(lane);
        var place = crossroads.TryGetValue(nodes[path.SourceNode].Crossroad, out var crossroad)
            ? crossroad.Position : nodes[path.SourceNode].Position;
        return ((int)MathF.Floor(place.X / cellSize), (int)MathF.Floor(place.Z / cellSize));
    }

    bool IsAside(int node) => nodes[node].Type is TrafficNodeType.Parking or TrafficNodeType.TrafficPublicStop;
}
