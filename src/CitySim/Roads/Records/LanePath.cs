namespace CitySim.Roads.Records;

/// The way from one lane to the next. It ends on a lane of another node, or on another path. Cars on it obey its own group of
/// lights, if it has one, instead of the node's.
public sealed record LanePath(
    int Id, int SourceNode, LaneSide SourceSide, int SourceLane, int TargetNode, int TargetLane, List<Waypoint> Waypoints,
    bool IsTurn = false, int Priority = 0, TrafficGroupType Groups = TrafficGroupType.Road, bool IsRail = false, int TargetPath = 0,
    bool EndsOnOppositeSide = false, int LightGroup = -1)
{
    public float Length { get; } = Waypoints.Zip(Waypoints.Skip(1), static (a, b) => Vector3.Distance(a.Position, b.Position)).Sum();

    public List<Crossing> Crossings { get; } = [];

    /// The node and its side where one arrives. Through a crossroad one comes to lanes that lead away from it, along a road to those
    /// that lead into the next one; a node with lanes on one side alone leaves no choice.
    public (TrafficNode Node, LaneSide Side) ArrivalAt(IReadOnlyDictionary<int, TrafficNode> nodes)
    {
        var target = nodes[TargetNode];
        var side = target.RightLanes == 0 ? LaneSide.Left
            : target.LeftLanes == 0 || SourceSide == LaneSide.Left != EndsOnOppositeSide ? LaneSide.Right
            : LaneSide.Left;
        // Where two roads end together, who leaves one is on the other at once.
        return side == LaneSide.Left && nodes.TryGetValue(target.MergeNode, out var next) ? (next, LaneSide.Right) : (target, side);
    }
}
