using CitySim.Roads;
using CitySim.Roads.Records;

namespace CitySim.Workshop;

/// <summary>Builds a roundabout that is driven counterclockwise, with nodes between the roads. Cars in the ring have priority.</summary>
sealed class RingBuilder(RoadNetwork network, Junction junction, List<FieldFault> faults)
{
    RoadSegmentCreator Settings => junction.Settings;

    RoundaboutSettings Ring => Settings.Roundabout;

    readonly JunctionBuilder builder = new(network, junction, faults);

    internal void Build()
    {
        // Neighbouring roads are green in turn, so that cars find room in the ring.
        int[] groups = builder.HasLights ? [.. junction.Ends.Select(static (_, i) => i % 2)] : [];
        var crossroad = builder.AddCrossroad(groups);
        builder.AddNodes(crossroad, groups);
        if (Settings.AddPedestrianNodes)
            builder.AddPavements(crossroad, groups);
        End[] round = [.. junction.Round];
        if (Ring.Type == RoundaboutType.DoubleInnerNodes)
        {
            (TrafficNode Before, TrafficNode After)[] pairs = [.. round.Select(end =>
            {
                // Of the nodes in counterclockwise order, the one before the first road is the last one.
                var (after, count) = (junction.Ends.IndexOf(end) * 2, round.Length * 2);
                return (AddNode(Turned(end, -1), (after + count - 1) % count), AddNode(Turned(end, 1), after));
            })];
            for (var i = 0; i < round.Length; i++)
            {
                Pass(pairs[i].Before, round[i], pairs[i].After);
                GoOn(pairs[i].After, pairs[(i + 1) % pairs.Length].Before);
            }
            return;
        }
        TrafficNode[] ring = [.. round.Select((end, i) =>
            AddNode(Between(end, round[(i + 1) % round.Length]), junction.Ends.IndexOf(end)))];
        for (var i = 0; i < round.Length; i++)
            Pass(ring[(i + ring.Length - 1) % ring.Length], round[i], ring[i]);
    }

    /// <summary>Returns the direction from the middle to the ring's node before (-1) or after (1) a road.</summary>
    Vector2 Turned(End end, int side) => Turned(junction.SideOf(end), side * Ring.InnerBaseOffset);

    /// <summary>Returns a direction turned counterclockwise by a share of the circle.</summary>
    static Vector2 Turned(Vector2 way, float share)
    {
        var (sin, cos) = MathF.SinCos(share * MathF.Tau);
        return new Vector2(way.X * cos - way.Y * sin, way.X * sin + way.Y * cos);
    }

    /// <summary>Returns the direction halfway between two roads.</summary>
    Vector2 Between(End from, End to)
    {
        var first = junction.SideOf(from);
        var way = first + junction.SideOf(to);
        // For opposite roads, this is the direction to the left of the first one.
        var side = way.Length() < 0.01f ? new Vector2(-first.Y, first.X) : Vector2.Normalize(way);
        if (Curves.Cross(first, side) < 0)
            side = -side;
        return side;
    }

    /// <summary>
    /// Adds a node of the ring, which can have settings under its number. It gets a crossroad of its own, so that cars in the ring don't
    /// wait for others.
    /// </summary>
    TrafficNode AddNode(Vector2 side, int number)
    {
        side = Turned(side, Ring.InnerNodes.ElementAtOrDefault(number)?.AdditiveCircularPosition ?? 0);
        var place = junction.Middle + new Vector3(side.X, 0, side.Y) * Ring.InnerRadius;
        var crossroad = new Crossroad(network.NewId(), place, [], []);
        var node = new TrafficNode(network.NewId(), place, JunctionBuilder.HeadingOf(new Vector2(-side.Y, side.X)), crossroad.Id,
            TrafficNodeType.Default, 0, Ring.InnerLaneCount,
            Ring.InnerLaneWidth > 0 ? Ring.InnerLaneWidth : Settings.LaneWidth);
        crossroad.Nodes.Add(node.Id);
        network.Crossroads.Add(crossroad);
        network.Nodes.Add(node);
        return node;
    }

    /// <summary>Adds the paths at one road: past it, out of the ring and into the ring.</summary>
    void Pass(TrafficNode before, End end, TrafficNode after)
    {
        GoOn(before, after);
        for (var lane = 0; lane < end.Out; lane++)
        {
            var from = Ring.InnerLaneCount - 1 - Math.Min(end.Out - 1 - lane, Ring.InnerLaneCount - 1);
            network.Paths.Add(new LanePath(network.NewId(), before.Id, LaneSide.Left, from, end.Node.Id, lane,
                Bend(before.LanePoint(LaneSide.Left, from), Along(before),
                    end.Node.LanePoint(LaneSide.Left, lane), end.Outward, Ring.InnerSpeedLimit),
                IsTurn: true, Priority: Ring.InnerPathPriority, EndsOnOppositeSide: true));
        }
        if (end.Paths.Count > 0)
        {
            builder.AddOwn(builder.Arms(), junction.Ends.IndexOf(end));
            return;
        }
        for (var lane = 0; lane < end.In; lane++)
        {
            var to = Ring.InnerLaneCount - 1 - Math.Min(end.In - 1 - lane, Ring.InnerLaneCount - 1);
            network.Paths.Add(new LanePath(network.NewId(), end.Node.Id, LaneSide.Right, lane, after.Id, to,
                Bend(end.Node.LanePoint(LaneSide.Right, lane), -end.Outward,
                    after.LanePoint(LaneSide.Left, to), Along(after), Ring.EntranceSpeedLimit),
                IsTurn: true, Priority: Ring.EntrancePathPriority));
        }
    }

    void GoOn(TrafficNode from, TrafficNode to)
    {
        for (var lane = 0; lane < Ring.InnerLaneCount; lane++)
            network.Paths.Add(new LanePath(network.NewId(), from.Id, LaneSide.Left, lane, to.Id, lane,
                Arc(from.LanePoint(LaneSide.Left, lane), to.LanePoint(LaneSide.Left, lane)), IsTurn: true,
                Priority: Ring.InnerPathPriority));
    }

    static Vector2 Along(TrafficNode node) =>
        MathF.SinCos(node.Heading * Angles.ToRadians) is var (sin, cos) ? new Vector2(sin, cos) : default;

    List<Waypoint> Arc(Vector3 from, Vector3 to)
    {
        var (start, end) = (from - junction.Middle, to - junction.Middle);
        var first = MathF.Atan2(start.Z, start.X);
        var turn = (MathF.Atan2(end.Z, end.X) - first + MathF.Tau) % MathF.Tau;
        var steps = Math.Max((int)(turn / 0.2f), 2);
        return [.. Enumerable.Range(0, steps + 1).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(first + turn * i / steps);
            return new Waypoint(i == 0 ? from : i == steps ? to
                : junction.Middle + new Vector3(cos, 0, sin) * new Vector2(start.X, start.Z).Length(), Ring.InnerSpeedLimit);
        })];
    }

    static List<Waypoint> Bend(Vector3 from, Vector2 along, Vector3 to, Vector2 alongThere, float limit)
    {
        var (a, b) = (new Vector2(from.X, from.Z), new Vector2(to.X, to.Z));
        var corner = MathF.Abs(Curves.Cross(along, alongThere)) < 0.05f ? (a + b) / 2 : Curves.Meet(a, along, b, alongThere);
        var isStraight = Vector2.Dot(corner - a, along) < 0 || Vector2.Dot(b - corner, alongThere) < 0;
        return [.. Curves.Turn(a, along, b, alongThere, isStraight)
            .Select(point => new Waypoint(new Vector3(point.X, from.Y, point.Y), limit))];
    }
}
