/*
 * Builds a network that is small enough to follow by hand. The constructor adds both ends first,
 * because the paths need the ids and lane points of the nodes. Tests find a path with PathFrom and
 * change it in place before baking.
 */
namespace CitySimTests;

/// <summary>
/// A street with two lanes in each direction. At both ends cars turn back into the same lane, and the first end has traffic lights.
/// </summary>
sealed class TwoEnds
{
    internal readonly RoadNetwork Roads = new();
    internal readonly TrafficNode Near, Far;

    internal TwoEnds()
    {
        Near = AddEnd(0, 180, [new LightGroup([new(LightState.Green, 10), new(LightState.Yellow, 3), new(LightState.Red, 13)],
            [new LightHead(new Vector3(9, 0, 0), 0)])]);
        Far = AddEnd(100, 0, []);
        // The order gives the paths their indexes: 0 to 3 start at the near end and 4 to 7 at the
        // far end. In each four, lane 0 comes before lane 1, and the way along the street before
        // the turn.
        foreach (var (from, to) in new[] { (Near, Far), (Far, Near) })
            for (var lane = 0; lane < 2; lane++)
            {
                var start = from.LanePoint(LaneSide.Left, lane);
                var end = to.LanePoint(LaneSide.Right, lane);
                AddPath(from, LaneSide.Left, lane, to, new(start, 36), new((start + end) / 2, 36), new(end, 36));
                AddPath(from, LaneSide.Right, lane, from, new(from.LanePoint(LaneSide.Right, lane), 18),
                    new(from.LanePoint(LaneSide.Left, lane), 18));
            }
    }

    /// <summary>
    /// Gives null if the path has been removed, since Find does so and the ! changes nothing when
    /// the program runs.
    /// </summary>
    internal LanePath PathFrom(TrafficNode node, LaneSide side, int lane) =>
        Roads.Paths.Find(path => (path.SourceNode, path.SourceSide, path.SourceLane) == (node.Id, side, lane))!;

    internal TrafficNode NodeAt(LanePath path) => path.SourceNode == Near.Id ? Near : Far;

    /// <summary>
    /// The node takes the index of the last light group: 0 for a list of one, and -1, which means
    /// no lights, for an empty list.
    /// </summary>
    TrafficNode AddEnd(float at, float heading, List<LightGroup> lights)
    {
        var crossroad = new Crossroad(Roads.NewId(), new Vector3(0, 0, at), [], lights);
        // The node faces away from its crossroad, along the street.
        var node = new TrafficNode(Roads.NewId(), new Vector3(0, 0, at), heading + 180, crossroad.Id, TrafficNodeType.Default, 2, 2, 4,
            LightGroup: lights.Count - 1);
        crossroad.Nodes.Add(node.Id);
        Roads.Crossroads.Add(crossroad);
        Roads.Nodes.Add(node);
        return node;
    }

    void AddPath(TrafficNode from, LaneSide side, int lane, TrafficNode to, params List<Waypoint> points) =>
        Roads.Paths.Add(new LanePath(Roads.NewId(), from.Id, side, lane, to.Id, lane, points, IsTurn: side == LaneSide.Right));
}
