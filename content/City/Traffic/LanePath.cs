namespace City.Traffic;

/// The way from one lane to the next. It ends on a lane of another node, or on another path.
sealed record LanePath(
    int Id, int SourceNode, LaneSide SourceSide, int SourceLane, int TargetNode, int TargetLane, List<Waypoint> Waypoints,
    bool IsTurn = false, int Priority = 0, TrafficGroups Groups = TrafficGroups.Road, bool IsRail = false, int TargetPath = 0,
    bool EndsOnOppositeSide = false, int LightGroup = -1)
{
    public float Length { get; } = Waypoints.Zip(Waypoints.Skip(1), static (a, b) => Vector3.Distance(a.Position, b.Position)).Sum();

    public List<Crossing> Crossings { get; } = [];
}
