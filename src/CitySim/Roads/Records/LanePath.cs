namespace CitySim.Roads.Records;

/// <summary>
/// A path from one lane to the next, or onto another path. If it has a light group of its own, cars obey that one instead of the node's.
/// </summary>
public sealed record LanePath(
    int Id, int SourceNode, LaneSide SourceSide, int SourceLane, int TargetNode, int TargetLane, List<Waypoint> Waypoints,
    bool IsTurn = false, int Priority = 0, TrafficGroupType Groups = TrafficGroupType.Road, bool IsRail = false, int TargetPath = 0,
    bool EndsOnOppositeSide = false, int LightGroup = -1)
{
    public float Length { get; } = Waypoints.Zip(Waypoints.Skip(1), static (a, b) => Vector3.Distance(a.Position, b.Position)).Sum();

    public List<Crossing> Crossings { get; } = [];

    /// <summary>
    /// Returns the node and the side of it where the path ends. Paths through a crossroad end on lanes that lead away from it, paths along
    /// a road on lanes that lead into the next crossroad. A node with lanes on only one side leaves no choice.
    /// </summary>
    public (TrafficNode Node, LaneSide Side) ArrivalAt(IReadOnlyDictionary<int, TrafficNode> nodes)
    {
        var target = nodes[TargetNode];
        var side = target.RightLanes == 0 ? LaneSide.Left
            : target.LeftLanes == 0 || SourceSide == LaneSide.Left != EndsOnOppositeSide ? LaneSide.Right
            : LaneSide.Left;
        // Where two roads meet without a crossroad, the end of one is the start of the other.
        return side == LaneSide.Left && nodes.TryGetValue(target.MergeNode, out var next) ? (next, LaneSide.Right) : (target, side);
    }
}
