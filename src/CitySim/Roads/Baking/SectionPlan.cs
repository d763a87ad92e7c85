using CitySim.Crowd;
using CitySim.Roads.Records;
using CitySim.Roads.Streaming;

namespace CitySim.Roads.Baking;

/// <summary>
/// Assigns paths and pavements to the cells of a large city. A path belongs to the cell of the crossroad where it begins; a path that
/// leaves or joins a lane belongs to that lane's cell. Pavements belong to the nearest cell with roads.
/// </summary>
sealed class SectionPlan(RoadNetwork network, float cellSize)
{
    readonly Dictionary<int, TrafficNode> nodes = network.Nodes.ToDictionary(static node => node.Id);
    readonly Dictionary<int, Crossroad> crossroads = network.Crossroads.ToDictionary(static crossroad => crossroad.Id);
    readonly Dictionary<int, LanePath> paths = network.Paths.ToDictionary(static path => path.Id);
    readonly ILookup<(int, int), LanePath> ends = network.Paths.ToLookup(static path => (path.TargetNode, path.TargetLane));
    readonly List<(int X, int Z)> cells = [];
    readonly Dictionary<(int X, int Z), int> nearest = [];

    /// <summary>Returns the paths sorted by their cells.</summary>
    internal List<LanePath> Sort(List<LanePath> usable)
    {
        List<LanePath> sorted = [.. usable.OrderBy(CellOf)];
        cells.AddRange(sorted.Select(CellOf).Distinct());
        return sorted;
    }

    /// <summary>Returns the section of a place on the pavement. Call <see cref="Sort"/> first.</summary>
    internal int SectionAt(Vector3 place)
    {
        var cell = CellAt(place);
        if (!nearest.TryGetValue(cell, out var section))
            nearest[cell] = section = cells.IndexOf(cells.MinBy(other => Vector3.DistanceSquared(CenterOf(other), CenterOf(cell))));
        return section;
    }

    /// <summary>Returns the position and the number ranges of each section.</summary>
    internal RoadSectionData[] Describe(List<LanePath> sorted, PedestrianGraph pavements)
    {
        var counts = sorted.CountBy(CellOf).ToDictionary();
        var walkers = Enumerable.Range(0, pavements.Count).CountBy(node => SectionAt(pavements[node].Position)).ToDictionary();
        var sections = new RoadSectionData[cells.Count];
        var (path, node) = (0, 0);
        for (var i = 0; i < sections.Length; i++)
        {
            sections[i] = new RoadSectionData(CenterOf(cells[i]), path, counts[cells[i]], node, walkers.GetValueOrDefault(i));
            path += sections[i].PathCount;
            node += sections[i].PavementCount;
        }
        return sections;
    }

    Vector3 CenterOf((int X, int Z) cell) => new Vector3(cell.X + 0.5f, 0, cell.Z + 0.5f) * cellSize;

    (int X, int Z) CellAt(Vector3 place) => ((int)MathF.Floor(place.X / cellSize), (int)MathF.Floor(place.Z / cellSize));

    (int X, int Z) CellOf(LanePath path)
    {
        if (paths.TryGetValue(path.TargetPath, out var joined))
            return CellOf(joined);
        if (IsAside(path.SourceNode) && ends[(path.TargetNode, path.TargetLane)].FirstOrDefault(other =>
            !IsAside(other.SourceNode) && other is { SourceSide: LaneSide.Left, IsRail: false }) is { } lane)
            return CellOf(lane);
        return CellAt(crossroads.TryGetValue(nodes[path.SourceNode].Crossroad, out var crossroad)
            ? crossroad.Position : nodes[path.SourceNode].Position);
    }

    bool IsAside(int node) => nodes[node].Type is TrafficNodeType.Parking or TrafficNodeType.TrafficPublicStop;
}
