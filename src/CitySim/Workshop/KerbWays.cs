using CitySim.Roads;
using CitySim.Roads.Records;

namespace CitySim.Workshop;

/// <summary>Adds the paths from a lane to a parking place or stop beside it, and back.</summary>
public static class KerbWays
{
    /// <summary>Length of road in metres that a car needs to leave the lane before the place, and to return after it.</summary>
    public const float Approach = 12;

    /// <summary>Length in metres of the straight part at the place.</summary>
    const float Straight = 1;

    const float Slow = 20, Slowest = 10;

    /// <summary>
    /// Adds the path from the lane to the place at <paramref name="node"/>, and the path back. <paramref name="before"/> contains the
    /// points of the lane that are driven before the car turns off. With <paramref name="end"/>, the path back leads to the end of the
    /// road; otherwise it joins the lane again.
    /// </summary>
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
            : new LanePath(network.NewId(), node.Id, LaneSide.Right, 0, 0, lane.SourceLane, onwards, IsTurn: true,
                Priority: -2, Groups: groups, TargetPath: lane.Id));

        IEnumerable<Waypoint> Slowly(Vector2 from, Vector2 to) =>
            Curves.Aside(from, to, along).Select(point => new Waypoint(new Vector3(point.X, height, point.Y), Slow));
    }

    /// <summary>Returns a way with round bends through these points. Its height changes evenly.</summary>
    internal static List<Waypoint> Through(IReadOnlyList<Vector3> points, float limit)
    {
        const float radius = 5;
        var bends = SegmentShapes.Smooth([.. points.Select(static point => new Vector2(point.X, point.Z))], radius);
        return [.. bends.Select((point, i) =>
            new Waypoint(new Vector3(point.X, float.Lerp(points[0].Y, points[^1].Y, i / (bends.Count - 1f)), point.Y), limit))];
    }
}
