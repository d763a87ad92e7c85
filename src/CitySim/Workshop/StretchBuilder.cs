using CitySim.Roads;
using CitySim.Roads.Records;

namespace CitySim.Workshop;

/// <summary>Builds the lanes, pavements and parking places of a road between two crossroads.</summary>
sealed class StretchBuilder(RoadNetwork network, Road road)
{
    /// <summary>Distance in metres between the points of a straight lane.</summary>
    const float Step = 30;

    /// <summary>Distance in metres from both ends of the road within which nobody parks.</summary>
    const float Room = KerbWays.Approach + 2;

    const float KerbHeight = 0.15f, OnPavement = 1;

    /// <summary>Angle in degrees below which a place counts as parallel to the road.</summary>
    const float Slight = 20;

    readonly float length = road.Length;

    bool HasPavement => road.Settings.AddPedestrianNodes && road is { First.AtLeft: not null, Last.AtLeft: not null };

    internal void Build()
    {
        var (first, last) = (road.First!, road.Last!);
        var there = AddLanes(first, last, isBack: false);
        var back = AddLanes(last, first, isBack: true);
        if (HasPavement)
        {
            AddPavement(first.AtLeft!, last.AtRight!, -1);
            AddPavement(first.AtRight!, last.AtLeft!, 1);
        }
        if (!road.IsQueue)
            AddPlaces(there, back);
    }

    /// <summary>Adds the road's parking places beside the last of the lanes in each direction.</summary>
    internal void AddPlaces(List<LanePath> there, List<LanePath> back)
    {
        foreach (var line in road.Settings.ParkingLines)
            if ((line.IsOnOtherSide ? back : there) is { Count: > 0 } lanes)
                AddPlaces(line, lanes[^1]);
    }

    List<LanePath> AddLanes(End from, End to, bool isBack)
    {
        var lanes = new List<LanePath>();
        // Where the lane count changes, the outermost lane leads into all additional ones.
        var count = from.Out == 0 || to.In == 0 ? 0 : Math.Max(from.Out, to.In);
        for (var number = 0; number < count; number++)
        {
            var (lane, target) = (Math.Min(number, from.Out - 1), Math.Min(number, to.In - 1));
            lanes.Add(new LanePath(network.NewId(), from.Node.Id, LaneSide.Left, lane, to.Node.Id, target,
                PointsBetween(from.Node.LanePoint(LaneSide.Left, lane), to.Node.LanePoint(LaneSide.Right, target), isBack),
                Groups: road.Settings.GroupsOn(lane)));
        }
        network.Paths.AddRange(lanes);
        return lanes;
    }

    /// <summary>Returns the points of a lane. Its distance from the middle of the road changes evenly between both ends.</summary>
    List<Waypoint> PointsBetween(Vector3 start, Vector3 end, bool isBack)
    {
        var limit = road.Settings.StraightRoadPathSpeedLimit;
        var (from, to) = (AsideOf(start, isBack ? length : 0), AsideOf(end, isBack ? 0 : length));
        var points = new List<Waypoint> { new(start, limit) };
        foreach (var at in Stations(isBack))
        {
            var share = isBack ? 1 - at / length : at / length;
            var (middle, along) = road.At(at);
            points.Add(new Waypoint(middle + RightOf(along) * float.Lerp(from, to, share), limit));
        }
        points.Add(new Waypoint(end, limit));
        return points;
    }

    /// <summary>
    /// Returns the distances along the road at which lanes need a point: in its bends and regularly on straight stretches.
    /// </summary>
    IEnumerable<float> Stations(bool isBack)
    {
        var all = new List<float>();
        var at = 0f;
        for (var i = 1; i < road.Line.Count; i++)
        {
            var step = Vector2.Distance(road.Line[i - 1], road.Line[i]);
            var parts = Math.Max((int)MathF.Ceiling(step / Step), 1);
            for (var part = 1; part <= parts; part++)
                if (at + step * part / parts is var place && place > 0.5f && place < length - 0.5f)
                    all.Add(place);
            at += step;
        }
        if (isBack)
            all.Reverse();
        return all;
    }

    float AsideOf(Vector3 place, float at)
    {
        var (middle, along) = road.At(at);
        return Vector3.Dot(place - middle, RightOf(along));
    }

    static Vector3 RightOf(Vector2 along) => new(along.Y, 0, -along.X);

    void AddPavement(PedestrianNode from, PedestrianNode to, int side)
    {
        var aside = side * (Math.Max(road.First!.HalfWidth, road.Last!.HalfWidth) + OnPavement
            + road.Settings.LineNodeOffset);
        var last = from;
        var count = (int)(length / road.Settings.NodeSpacing);
        for (var i = 1; i < count; i++)
        {
            var (middle, along) = road.At(length * i / count);
            var place = middle + RightOf(along) * aside + new Vector3(0, KerbHeight, 0);
            var node = new PedestrianNode(network.NewId(), place, PedestrianNodeType.Default, Width: road.Settings.PedestrianRouteWidth);
            network.PedestrianNodes.Add(node);
            JunctionBuilder.Connect(last, node);
            last = node;
        }
        JunctionBuilder.Connect(last, to);
    }

    /// <summary>
    /// Adds the parking places of a row. Cars drive in forwards. They leave parallel places forwards, and reverse out of all others.
    /// </summary>
    void AddPlaces(ParkingLineSettings line, LanePath lane)
    {
        var crossroad = new Crossroad(network.NewId(), lane.Waypoints[0].Position, [], []);
        var (sin, cos) = MathF.SinCos(line.PlaceAngle * Angles.ToRadians);
        var away = MathF.Tan(line.LineAngle * Angles.ToRadians);
        // Angled places take more space beside the road and less along it.
        var step = float.Lerp(line.PlaceSize.X, line.PlaceSize.Y, cos) + line.ParkingPlaceSpacingOffset;
        Vector3? first = null;
        line.Shifts.Clear();
        for (var i = 0; i < line.PlaceCount; i++)
        {
            var at = line.Start + i * step;
            if (at < Room || at > lane.Length - Room)
                continue;
            var (before, beside, along) = On(lane, at, line.WayIn);
            var aside = line.Aside + road.Settings.LaneWidth / 2 + sin * line.PlaceSize.Y / 2 + i * step * away;
            var right = new Vector2(along.Y, -along.X);
            var ahead = along * cos + right * sin;
            var place = beside + RightOf(along) * aside;
            var node = new TrafficNode(network.NewId(), place, JunctionBuilder.HeadingOf(-ahead), crossroad.Id,
                TrafficNodeType.Parking, 1, 0, road.Settings.LaneWidth, ChanceToSpawn: 0, Weight: line.Weight);
            network.Nodes.Add(node);
            crossroad.Nodes.Add(node.Id);
            first ??= place;
            line.Shifts.Add(road.Settings.PointAt(place) - road.Settings.PointAt(first.Value));
            if (line.HasPoints)
                AddShapedWays(line, lane, node, [.. before, At(beside, along, -line.WayIn)], At(beside, along, line.WayOut));
            else if (line.PlaceAngle < Slight)
                KerbWays.Add(network, lane, node, new Vector2(beside.X, beside.Z), along, line.Groups, before, null,
                    line.WayIn, line.WayOut);
            else
                AddTurnedWays(line, lane, node, before, along, new Vector2(beside.X, beside.Z) - along * (aside * cos / sin));
            if (HasPavement && line.AddParkingPedestrianNodes)
                AddPedestrian(network, node, ahead, line.PlaceSize.X);
        }
        if (crossroad.Nodes.Count > 0)
            network.Crossroads.Add(crossroad);

        static Waypoint At(Vector3 beside, Vector2 along, float ahead) => new(beside + new Vector3(along.X, 0, along.Y) * ahead);
    }

    /// <summary>Adds the ways to and from the last place of a row that lead through given points.</summary>
    void AddShapedWays(ParkingLineSettings line, LanePath lane, TrafficNode node, List<Waypoint> before, Waypoint after)
    {
        const float slow = 12;
        network.Paths.Add(new LanePath(network.NewId(), lane.SourceNode, lane.SourceSide, lane.SourceLane, node.Id, 0,
            [.. before.SkipLast(1), .. KerbWays.Through([before[^1].Position, .. PointsOf(isExit: false), node.Position], slow)],
            IsTurn: true, Priority: -1, Groups: line.Groups));
        network.Paths.Add(new LanePath(network.NewId(), node.Id, LaneSide.Right, 0, 0, lane.SourceLane,
            KerbWays.Through([node.Position, .. PointsOf(isExit: true), after.Position], slow),
            IsTurn: true, Priority: -2, Groups: line.Groups, TargetPath: lane.Id));

        IEnumerable<Vector3> PointsOf(bool isExit) => line.WayOf(line.Shifts.Count - 1, isExit).Points.Select(road.Settings.PlaceOf);
    }

    /// <summary>Adds the paths of an angled place: in by a bend that begins on the lane, and back out by the same bend.</summary>
    void AddTurnedWays(ParkingLineSettings line, LanePath lane, TrafficNode node, List<Waypoint> before, Vector2 along, Vector2 corner)
    {
        const float slow = 10, backwards = 6, onwards = 9;
        var place = new Vector2(node.Position.X, node.Position.Z);
        var tangent = MathF.Tan(line.PlaceAngle * Angles.ToRadians / 2);
        var radius = Math.Min(5, Vector2.Distance(corner, place) * 0.9f / tangent);
        var bend = Curves.Round((corner - along * (radius * tangent + 1), 0), (corner, radius), (place, 0));
        network.Paths.Add(new LanePath(network.NewId(), lane.SourceNode, lane.SourceSide, lane.SourceLane, node.Id, 0,
            [.. before.Where(point => Vector2.Dot(bend[0] - new Vector2(point.Position.X, point.Position.Z), along) > 1),
                .. bend.Select(point => At(point, slow))],
            IsTurn: true, Priority: -1, Groups: line.Groups));
        bend.Reverse();
        network.Paths.Add(new LanePath(network.NewId(), node.Id, LaneSide.Right, 0, 0, lane.SourceLane,
            [.. bend.SkipLast(1).Select(point => At(point, backwards, isBackwards: true)),
                At(bend[^1], slow), At(bend[^1] + along * onwards, slow)],
            IsTurn: true, Priority: -2, Groups: line.Groups, TargetPath: lane.Id));

        Waypoint At(Vector2 point, float limit, bool isBackwards = false) =>
            new(new Vector3(point.X, node.Position.Y, point.Y), limit, IsBackwards: isBackwards);
    }

    /// <summary>Adds the node beside the driver's door, where people get in and out, and connects it to the pavement.</summary>
    internal static void AddPedestrian(RoadNetwork network, TrafficNode node, Vector2 along, float width)
    {
        if (network.PedestrianNodes.Where(static other => other.Type == PedestrianNodeType.Default)
            .MinBy(other => Vector3.DistanceSquared(other.Position, node.Position)) is not { } nearest)
            return;
        var door = node.Position + RightOf(along) * (width / 2 + 0.35f) + new Vector3(0, KerbHeight, 0);
        var place = new PedestrianNode(network.NewId(), door,
            PedestrianNodeType.CarParking, node.Id, Heading: JunctionBuilder.HeadingOf(new Vector2(-along.Y, along.X)));
        network.PedestrianNodes.Add(place);
        JunctionBuilder.Connect(place, nearest);
    }

    /// <summary>Returns the points of the lane before a car leaves it, and the point and direction of the lane beside the place.</summary>
    static (List<Waypoint> Before, Vector3 Beside, Vector2 Along) On(LanePath lane, float at, float wayIn)
    {
        var before = new List<Waypoint> { lane.Waypoints[0] };
        var driven = 0f;
        for (var i = 1; ; i++)
        {
            var (from, to) = (lane.Waypoints[i - 1].Position, lane.Waypoints[i].Position);
            var step = Vector3.Distance(from, to);
            if (driven + step >= at || i == lane.Waypoints.Count - 1)
                return (before, Vector3.Lerp(from, to, (at - driven) / step), Vector2.Normalize(new Vector2(to.X - from.X, to.Z - from.Z)));
            driven += step;
            if (driven < at - wayIn - 1)
                before.Add(lane.Waypoints[i]);
        }
    }
}
