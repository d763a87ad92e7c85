/*
 * Turns one row of a custom crossroad into traffic nodes and paths in the network. Build picks the
 * lane from which cars come and the lane that they join, then adds a node, a way in and a way out
 * for each place. Cars drive through a place without reversing, so both ways run along the same
 * direction near it. Rows that leave onto a way across the crossroad get their joining point from
 * PlaceBeside, so that way must be in the network too.
 */
using CitySim.Roads;
using CitySim.Roads.Records;

namespace CitySim.Workshop;

/// <summary>
/// Builds the parking places within a custom crossroad. The roads must have their lanes already, because the ways out join them.
/// </summary>
sealed class ParkingLotBuilder(RoadNetwork network, Junction junction, List<FieldFault> faults)
{
    /// <summary>Distance in metres from the middle of a place to the point where cars are already in line with it.</summary>
    internal const float InLine = 5;

    /// <summary>Length in metres of the part of the road's lane that belongs to the way out.</summary>
    const float InLane = 4;

    RoadSegmentCreator Settings => junction.Settings;

    /// <summary>
    /// The row's end numbers index the ends unchecked, so they must have passed
    /// ParkingLineData.FindFault.
    /// </summary>
    internal void Build(ParkingLineData line)
    {
        var source = junction.Ends[line.SourceTrafficNode];
        var target = line.HasTarget ? junction.Ends[line.TargetTrafficNode] : source;
        // A lane number that is too high falls back to the outermost lane: 3 becomes 1 on a road
        // with two lanes. Without lanes in that direction, the result is -1.
        var (from, to) = (Math.Min(line.ConnectionLaneIndex, source.In - 1), Math.Min(line.ConnectionLaneIndex, target.Out - 1));
        var isBeside = line.ParkingConnectionSourceType == ParkingConnectionSourceType.Path;
        var lane = network.Paths.Find(path => isBeside
            ? path.SourceNode == source.Node.Id && path.SourceSide == LaneSide.Right && path.SourceLane == from
                && path.TargetNode == target.Node.Id
            : path.SourceNode == target.Node.Id && path.SourceSide == LaneSide.Left && path.SourceLane == to);
        // Returns before anything is added, so a faulty row leaves no crossroad or nodes behind.
        if (from < 0 || to < 0 || lane == null)
        {
            faults.Add(new FieldFault(source.Segment, Settings.PlaceOf(line.LineStartPointLocal),
                "No lane leads to these parking places, or none leads back."));
            return;
        }
        // The whole row shares one crossroad, which stays without nodes if the row has no places.
        var crossroad = new Crossroad(network.NewId(), Settings.PlaceOf(line.LineStartPointLocal), [], []);
        network.Crossroads.Add(crossroad);
        var ahead = Turned(ParkingLineData.Direction(line.NodeDirection));
        for (var i = 0; i < line.PlaceCount; i++)
        {
            var place = Settings.PlaceOf(line.LineStartPointLocal + line.ShiftOf(i)!.Value);
            var node = new TrafficNode(network.NewId(), place, JunctionBuilder.HeadingOf(-new Vector2(ahead.X, ahead.Z)), crossroad.Id,
                TrafficNodeType.Parking, 1, 0, Settings.LaneWidth, ChanceToSpawn: 0, Weight: line.Weight);
            network.Nodes.Add(node);
            crossroad.Nodes.Add(node.Id);
            var start = source.Node.LanePoint(LaneSide.Right, from);
            Vector3[] wayIn = [start, .. line.WayOf(i, isExit: false).Points.Select(Settings.PlaceOf), place - ahead * InLine, place];
            Vector3[] points = [place, place + ahead * InLine, .. line.WayOf(i, isExit: true).Points.Select(Settings.PlaceOf)];
            // A way out along a road joins at the very beginning of the lane, in the direction of
            // its first two points.
            var (end, along) = isBeside ? PlaceBeside(lane, points[^1])
                : (lane.Waypoints[0].Position, Vector3.Normalize(lane.Waypoints[1].Position - lane.Waypoints[0].Position));
            Vector3[] wayOut = [.. points, end, end + along * InLane];
            network.Paths.Add(new LanePath(network.NewId(), source.Node.Id, LaneSide.Right, from, node.Id, 0,
                KerbWays.Through(wayIn, line.InitialPathSpeedLimit), IsTurn: true, Priority: -1, Groups: line.Groups));
            // This way ends on a lane instead of at a node, so the target node is 0 and TargetPath
            // names the lane.
            network.Paths.Add(new LanePath(network.NewId(), node.Id, LaneSide.Right, 0, 0, to,
                KerbWays.Through(wayOut, line.InitialPathSpeedLimit), IsTurn: true, Priority: -2, Groups: line.Groups,
                TargetPath: lane.Id));
            if (line.AddParkingPedestrianNodes)
                StretchBuilder.AddPedestrian(network, node, new Vector2(ahead.X, ahead.Z), line.PlaceSize.X);
        }
    }

    /// <summary>Returns the place on a lane where a car from beside it can join, and the direction of the lane there.</summary>
    static (Vector3 Place, Vector3 Along) PlaceBeside(LanePath lane, Vector3 from)
    {
        Vector3[] points = [.. lane.Waypoints.Select(static point => point.Position)];
        var metres = RoadSegmentCreator.Nearest(points, from).Metres + InLine;
        // Keeps 8 m of lane ahead for the shared part. On a lane of 30 m, a nearest point at 27 m
        // gives 32, which becomes 22; lanes under 8 m are joined at their beginning.
        metres = Math.Clamp(metres, 0, Math.Max(lane.Length - InLane * 2, 0));
        var number = 1;
        // Afterwards, metres counts from the beginning of the piece that ends at this point.
        for (; number < points.Length - 1 && metres > Vector3.Distance(points[number - 1], points[number]); number++)
            metres -= Vector3.Distance(points[number - 1], points[number]);
        var along = Vector3.Normalize(points[number] - points[number - 1]);
        return (points[number - 1] + along * metres, along);
    }

    /// <summary>
    /// Subtracting the segment's position leaves only its rotation, as a direction must not be
    /// moved.
    /// </summary>
    Vector3 Turned(Vector3 direction) => Settings.PlaceOf(direction) - Settings.Position;
}
