using CitySim.Roads;
using CitySim.Roads.Records;

namespace CitySim.Workshop;

/// How one gets from a lane to a place beside it, and back.
public static class KerbWays
{
    /// Metres before a place where one leaves the lane, and after it where one is back.
    public const float Approach = 12;

    /// The last metre is straight.
    const float Straight = 1;

    const float Slow = 20, Slowest = 10;

    /// The node looks against the traffic. Before it come the points of the lane that one drives on first; who goes on to the end of the
    /// road gets that end, others join the lane again.
    public static void Add(RoadNetwork network, LanePath lane, TrafficNode node, Vector2 beside, Vector2 along, TrafficGroupType groups,
        IEnumerable<Waypoint> before, Waypoint? end, float wayIn = Approach, float wayOut = Approach)
    {
        var place = new Vector2(node.Position.X, node.Position.Z);
        var height = node.Position.Y;
        network.Paths.Add(new LanePath(network.NewId(), lane.SourceNode, lane.SourceSide, lane.SourceLane, node.Id, 0,
            [.. before, .. Slowly(beside - along * wayIn, place - along * Straight), new(node.Position, Slowest)],
            IsTurn: true, Priority: -1, Groups: groups));
        List<Waypoint> onwards = [new(node.Position, Slowest), .. Slowly(place + along * Straight, beside + along * wayOut)];
        network.Paths.Add(end is { } last
            ? new LanePath(network.NewId(), node.Id, LaneSide.Right, 0, lane.TargetNode, lane.SourceLane, [.. onwards, last], IsTurn: true,
                Priority: -2, Groups: groups, EndsOnOppositeSide: true)
            : new LanePath(network.NewId(), node.Id, LaneSide.Right, 0, 0, lane.SourceLane, onwards, IsTurn: true, Priority: -2, Groups: groups,
                TargetPath: lane.Id));

        IEnumerable<Waypoint> Slowly(Vector2 from, Vector2 to) =>
            Curves.Aside(from, to, along).Select(point => new Waypoint(new Vector3(point.X, height, point.Y), Slow));
    }
}
