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

    internal void Build(ParkingLineData line)
    {
        var source = junction.Ends[line.SourceTrafficNode];
        var target = line.HasTarget ? junction.Ends[line.TargetTrafficNode] : source;
        var (from, to) = (Math.Min(line.ConnectionLaneIndex, source.In - 1), Math.Min(line.ConnectionLaneIndex, target.Out - 1));
        var lane = network.Paths.Find(path =>
            path.SourceNode == target.Node.Id && path.SourceSide == LaneSide.Left && path.SourceLane == to);
        if (from < 0 || to < 0 || lane == null)
        {
            faults.Add(new FieldFault(source.Segment, Settings.PlaceOf(line.LineStartPointLocal),
                "No lane leads to these parking places, or none leads back."));
            return;
        }
        var crossroad = new Crossroad(network.NewId(), Settings.PlaceOf(line.LineStartPointLocal), [], []);
        network.Crossroads.Add(crossroad);
        var ahead = Turned(ParkingLineData.Direction(line.NodeDirection));
        for (var i = 0; i < line.PlaceCount; i++)
        {
            var offset = line.OffsetOf(i);
            var place = Settings.PlaceOf(line.LineStartPointLocal + offset);
            var node = new TrafficNode(network.NewId(), place, JunctionBuilder.HeadingOf(-new Vector2(ahead.X, ahead.Z)), crossroad.Id,
                TrafficNodeType.Parking, 1, 0, Settings.LaneWidth, ChanceToSpawn: 0, Weight: line.Weight);
            network.Nodes.Add(node);
            crossroad.Nodes.Add(node.Id);
            var start = source.Node.LanePoint(LaneSide.Right, from);
            Vector3[] wayIn = [start, .. line.EnterPath.Select((point, at) =>
                Settings.PlaceOf(at < line.NodeCloneCount ? point : point + offset)), place - ahead * InLine, place];
            var end = lane.Waypoints[0].Position;
            Vector3[] wayOut = [place, place + ahead * InLine, .. line.ExitPath.Select((point, at) =>
                Settings.PlaceOf(at >= line.ExitPath.Count - line.NodeSkipLastCount ? point : point + offset)),
                end, end + Vector3.Normalize(lane.Waypoints[1].Position - end) * InLane];
            network.Paths.Add(new LanePath(network.NewId(), source.Node.Id, LaneSide.Right, from, node.Id, 0,
                KerbWays.Through(wayIn, line.InitialPathSpeedLimit), IsTurn: true, Priority: -1, Groups: line.Groups));
            network.Paths.Add(new LanePath(network.NewId(), node.Id, LaneSide.Right, 0, 0, to,
                KerbWays.Through(wayOut, line.InitialPathSpeedLimit), IsTurn: true, Priority: -2, Groups: line.Groups,
                TargetPath: lane.Id));
            StretchBuilder.AddPedestrian(network, node, new Vector2(ahead.X, ahead.Z), line.PlaceSize.X);
        }
    }

    Vector3 Turned(Vector3 direction) => Settings.PlaceOf(direction) - Settings.Position;
}
