using CitySim.Roads;
using CitySim.Roads.Records;

namespace CitySim.Workshop;

/// <summary>Builds the lanes, traffic lights and crosswalks of a crossroad.</summary>
sealed class JunctionBuilder(RoadNetwork network, Junction junction, List<FieldFault> faults)
{
    /// <summary>Distance in metres from the stop line to the crosswalk.</summary>
    const float ToCrosswalk = 2;

    const float KerbHeight = 0.15f;

    /// <summary>The arrows for left turns, one group for each group of the roads' other lights. Empty if there are none.</summary>
    readonly List<LightGroup> arrows = [];

    RoadSegmentCreator Settings => junction.Settings;

    internal void Build()
    {
        // Two roads are green together, and people cross while both are red.
        int[] groups = !HasLights ? [] : junction.Ends.Count == 2 ? [0, 0]
            : LightTimes.GroupsOf([.. junction.Ends.Select(static end => end.Outward)]);
        var crossroad = AddCrossroad(groups);
        AddNodes(crossroad, groups);
        if (!junction.IsDeadEnd)
            AddTurns();
        else if (junction.Ends[0] is { Out: > 0 } end)
            for (var lane = 0; lane < end.In; lane++)
                AddTurnBack(end, lane);
        if (Settings.AddPedestrianNodes)
            AddPavements(crossroad, groups);
    }

    internal bool HasLights => Settings.AddTrafficLights && !junction.IsDeadEnd
        && junction.Ends.Count >= Settings.MinTrafficNodesCountForAddLight;

    /// <summary>Adds the crossroad with its traffic lights. <paramref name="groups"/> is the light group of each road, or empty.</summary>
    internal Crossroad AddCrossroad(int[] groups)
    {
        var count = CountOf(groups);
        var lamps = junction.Ends.Where(_ => count > 0).SelectMany(LampsAt)
            .ToLookup(lamp => groups[junction.Ends.IndexOf(lamp.Road)], static lamp => lamp.Lamps);
        var crossroad = new Crossroad(network.NewId(), junction.Middle, [], [.. Enumerable.Range(0, count).Select(group =>
            new LightGroup(LightTimes.Shift(LightTimes.Cycle(group, count), Settings.LightShift),
                [.. lamps[group]], Settings.TriggerDistance)
            {
                WalkerHeads = [.. junction.Ends.Where((end, i) => Settings is { AddPedestrianNodes: true, AddPedestrianLights: true }
                    && end.IsCrossed && WalkersWith(groups[i], count) == group).SelectMany(WalkerHeadsOf)],
            })]);
        if (Settings is { LeftArrows: true, HasTimedLights: true, MayHaveArrows: true })
            arrows.AddRange(Enumerable.Range(0, count).Select(group => new LightGroup(LightTimes.Shift(
                LightTimes.Arrow(LightTimes.Cycle(group, count), Settings.ArrowShift, Settings.ArrowDuration), Settings.LightShift), [])
                { IsArrow = true }));
        crossroad.LightGroups.AddRange(arrows);
        network.Crossroads.Add(crossroad);
        return crossroad;
    }

    /// <summary>Returns the number of groups. If all cars are in the same one, there is another one for people.</summary>
    static int CountOf(int[] groups) => groups.Length == 0 ? 0 : Math.Max(groups.Max() + 1, 2);

    /// <summary>Returns the group with which people cross the roads of another group: the next one.</summary>
    static int WalkersWith(int group, int count) => (group + 1) % count;

    internal void AddNodes(Crossroad crossroad, int[] groups)
    {
        foreach (var (i, end) in junction.Ends.Index())
        {
            var isOneWayEnd = junction.IsDeadEnd && (end.In == 0 || end.Out == 0);
            end.Node = new TrafficNode(network.NewId(), end.Position, HeadingOf(end.Outward), crossroad.Id,
                isOneWayEnd ? TrafficNodeType.DestroyVehicle : TrafficNodeType.Default, end.In, end.Out, end.LaneWidth,
                groups.Length == 0 ? -1 : groups[i], HasCrosswalk: end.IsCrossed, ChanceToSpawn: end.Road?.Settings.ChanceToSpawn ?? 1)
                { DividerWidth = end.Divider };
            network.Nodes.Add(end.Node);
            crossroad.Nodes.Add(end.Node.Id);
        }
    }

    /// <summary>
    /// Returns the points of a way that cars usually take from an end of a segment: its beginning, its bend, or several round a ring, and
    /// its end. The first ways are those that lead straight on from each lane. Empty if there is no way.
    /// </summary>
    internal static List<Vector3> UsualWay(RoadSegmentCreator segment, int from, int number)
    {
        var junction = SegmentShapes.JunctionOf(segment, 0);
        var builder = new JunctionBuilder(new RoadNetwork(), junction, []);
        builder.AddNodes(builder.AddCrossroad([]), []);
        LaneTurn[] turns = [.. TurnPlan.From(builder.Arms(), from).GroupBy(static turn => turn.Lane)
            .SelectMany(static lane => lane.OrderBy(static turn => MathF.Abs(turn.Angle)).Index())
            .OrderBy(static turn => turn.Index).Select(static turn => turn.Item)];
        if (turns.Length == 0)
            return [];
        var turn = turns[number % turns.Length];
        var (start, bend, end, _) = builder.CourseOf(from, turn);
        IEnumerable<Vector2> between = segment.IsRing ? RoundRing(junction, junction.Ends[from], junction.Ends[turn.To]) : [bend];
        return [.. between.Prepend(start).Append(end).Select(point => segment.PointAt(new Vector3(point.X, segment.Position.Y, point.Y)))];
    }

    /// <summary>Returns points of the ring between two of its roads, about an eighth of the circle apart.</summary>
    static IEnumerable<Vector2> RoundRing(Junction junction, End from, End to)
    {
        var (side, there, middle) = (junction.SideOf(from), junction.SideOf(to), new Vector2(junction.Middle.X, junction.Middle.Z));
        var first = MathF.Atan2(side.Y, side.X);
        var turn = (MathF.Atan2(there.Y, there.X) - first + MathF.Tau) % MathF.Tau;
        var steps = Math.Max((int)MathF.Round(turn / (MathF.Tau / 8)), 2);
        for (var i = 1; i < steps; i++)
        {
            var (sin, cos) = MathF.SinCos(first + turn * i / steps);
            yield return middle + new Vector2(cos, sin) * junction.Settings.Roundabout.InnerRadius;
        }
    }

    /// <summary>Returns the roads in the form in which <see cref="TurnPlan"/> needs them.</summary>
    internal RoadArm[] Arms()
    {
        // Where a road only bends, all of its lanes follow the bend.
        var isBend = junction.Ends.Count == 2;
        return [.. junction.Ends.Select(end => new RoadArm(end.Outward, end.In, end.Out)
            { LeftTurns = isBend ? end.In : end.LeftTurns, RightTurns = isBend ? end.In : end.RightTurns,
                HasLeftLanes = arrows.Count > 0 })];
    }

    void AddTurns()
    {
        var arms = Arms();
        var planned = new List<LaneTurn>();
        for (var from = 0; from < arms.Length; from++)
        {
            if (junction.Ends[from].Paths.Count > 0)
            {
                planned.AddRange(AddOwn(arms, from));
                continue;
            }
            foreach (var turn in TurnPlan.From(arms, from))
            {
                planned.Add(turn);
                Add(from, turn);
            }
            if (junction.Ends[from] is { MayTurnBack: true, In: > 0, Out: > 0 } end)
                AddTurnBack(end, 0);
        }
        foreach (var (from, turn) in TurnPlan.Missing(arms, planned))
            if (junction.Ends[from].Paths.Count == 0)
                Add(from, turn);
    }

    void Add(int number, LaneTurn turn)
    {
        var (from, to) = (junction.Ends[number], junction.Ends[turn.To]);
        var (start, _, end, isStraight) = CourseOf(number, turn);
        AddPath(from, turn, [.. Curves.Turn(start, from.Outward, end, to.Outward, isStraight)]);
    }

    (Vector2 Start, Vector2 Bend, Vector2 End, bool IsStraight) CourseOf(int number, LaneTurn turn)
    {
        var (from, to) = (junction.Ends[number], junction.Ends[turn.To]);
        var (a, b) = (Flat(from.Node.LanePoint(LaneSide.Right, turn.Lane)), Flat(to.Node.LanePoint(LaneSide.Left, turn.TargetLane)));
        // If the two lines don't meet ahead, the path leads straight across.
        var corner = Curves.Meet(a, from.Outward, b, to.Outward);
        var isStraight = MathF.Abs(Curves.Cross(from.Outward, to.Outward)) < 0.2f
            || Vector2.Dot(corner - a, from.Outward) > -0.1f || Vector2.Dot(corner - b, to.Outward) > -0.1f;
        return (a, isStraight ? (a + b) / 2 : corner, b, isStraight);
    }

    void AddPath(End from, LaneTurn turn, List<Vector2> points, PathData? own = null)
    {
        var to = junction.Ends[turn.To];
        var usual = turn.IsTurn ? Settings.TurnRoadPathSpeedLimit : Settings.StraightRoadPathSpeedLimit;
        network.Paths.Add(new LanePath(network.NewId(), from.Node.Id, LaneSide.Right, turn.Lane, to.Node.Id, turn.TargetLane,
            [.. points.Select((point, i) => new Waypoint(
                new Vector3(point.X, float.Lerp(from.Position.Y, to.Position.Y, i / (points.Count - 1f)), point.Y),
                own?.SpeedLimit > 0 ? own.SpeedLimit : usual))],
            turn.IsTurn, own != null && own.Priority != PathData.EmptyPriority ? own.Priority : turn.IsTurn ? turn.Angle < 0 ? -1 : 0 : 1,
            Settings.GroupsOn(turn.Lane),
            LightGroup: turn is { IsTurn: true, Angle: < 0 } ? ArrowFor(from) : -1));
    }

    /// <summary>Adds the ways from an end that were drawn by hand, and reports lanes without one.</summary>
    internal List<LaneTurn> AddOwn(RoadArm[] arms, int number)
    {
        var (from, added) = (junction.Ends[number], new List<LaneTurn>());
        foreach (var path in from.In > 0 ? from.Paths : [])
        {
            var points = path.Waypoints.ConvertAll(point => Flat(Settings.PlaceOf(point)));
            var isKnown = path.ConnectedNodeIndex >= 0 && path.ConnectedNodeIndex < arms.Length;
            var to = Enumerable.Range(0, arms.Length)
                .Where(i => arms[i].LanesOut > 0 && (i == path.ConnectedNodeIndex || !isKnown))
                .OrderBy(i => LaneAt(junction.Ends[i], LaneSide.Left, points[^1]).Away).FirstOrDefault(-1);
            if (to < 0)
                continue;
            var lane = path.StartLaneIndex >= 0 ? path.StartLaneIndex : LaneAt(from, LaneSide.Right, points[0]).Lane;
            var target = path.ConnectedLaneIndex >= 0 ? path.ConnectedLaneIndex
                : LaneAt(junction.Ends[to], LaneSide.Left, points[^1]).Lane;
            var turn = new LaneTurn(Math.Min(lane, from.In - 1), to, Math.Min(target, arms[to].LanesOut - 1),
                TurnPlan.Angle(arms[number], arms[to]));
            points[0] = Flat(from.Node.LanePoint(LaneSide.Right, turn.Lane));
            points[^1] = Flat(junction.Ends[to].Node.LanePoint(LaneSide.Left, turn.TargetLane));
            AddPath(from, turn, SegmentShapes.Smooth(points, Settings.BendRadius), path);
            added.Add(turn);
        }
        if (Enumerable.Range(0, from.In).Any(lane => !added.Exists(turn => turn.Lane == lane)))
            faults.Add(new FieldFault(from.Segment, from.Position, "A lane has no way across the crossroad."));
        return added;
    }

    /// <summary>Returns the lane that begins or ends nearest to a point, and its distance in metres.</summary>
    static (int Lane, float Away) LaneAt(End end, LaneSide side, Vector2 point) => Enumerable.Range(0, end.Node.LanesOn(side))
        .Select(lane => (lane, Vector2.Distance(Flat(end.Node.LanePoint(side, lane)), point))).MinBy(static lane => lane.Item2);

    /// <summary>
    /// Returns the group of the arrow for left turns from a road, and puts the arrow beside the road's light. -1 if there are no arrows.
    /// </summary>
    int ArrowFor(End end)
    {
        if (arrows.Count == 0)
            return -1;
        var heads = arrows[end.Node.LightGroup].Heads;
        heads.AddRange(LampsAt(end).Take(1).Select(static lamp => lamp.Lamps).Except(heads));
        return arrows.Count + end.Node.LightGroup;
    }

    /// <summary>Adds a half circle from a lane to the opposite one.</summary>
    void AddTurnBack(End end, int lane)
    {
        const int steps = 8;
        var target = Math.Min(lane, end.Out - 1);
        var (start, back) = (end.Node.LanePoint(LaneSide.Right, lane), end.Node.LanePoint(LaneSide.Left, target));
        var (middle, half) = ((start + back) / 2, (start - back) / 2);
        var inward = new Vector3(-end.Outward.X, 0, -end.Outward.Y) * half.Length();
        Waypoint[] points = [.. Enumerable.Range(0, steps + 1).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * i / steps);
            return new Waypoint(middle + half * cos + inward * sin, Math.Min(Settings.TurnRoadPathSpeedLimit, 15));
        })];
        network.Paths.Add(new LanePath(network.NewId(), end.Node.Id, LaneSide.Right, lane, end.Node.Id, target, [.. points],
            IsTurn: true, Priority: -2));
    }

    internal void AddPavements(Crossroad crossroad, int[] groups)
    {
        foreach (var (i, end) in junction.Ends.Index())
        {
            if (!end.HasPavement)
                continue;
            var light = groups.Length == 0 ? -1 : WalkersWith(groups[i], CountOf(groups));
            var across = new Vector2(end.Outward.Y, -end.Outward.X);
            var aside = across * (end.HalfWidth + end.Crosswalk.Offset.X);
            var middle = end.HasCrosswalk ? MiddleOfCrosswalk(end) : end.Place;
            end.AtRight = AddPavement(middle + aside);
            end.AtLeft = AddPavement(middle - aside);
            if (end.HasCrosswalk)
                Connect(end.AtRight, end.AtLeft);

            PedestrianNode AddPavement(Vector2 place)
            {
                var (position, width) = (new Vector3(place.X, end.Position.Y + KerbHeight, place.Y), Settings.PedestrianRouteWidth);
                var node = !end.HasCrosswalk ? new PedestrianNode(network.NewId(), position, PedestrianNodeType.Default, Width: width)
                    : new PedestrianNode(network.NewId(), position + Vector3.UnitY * end.Crosswalk.Offset.Y,
                        PedestrianNodeType.Default, end.Node.Id, crossroad.Id, light, end.Crosswalk.Shape,
                        end.Crosswalk.Width, end.Crosswalk.Height, Heading: HeadingOf(across));
                network.PedestrianNodes.Add(node);
                return node;
            }
        }
        if (junction.IsDeadEnd)
            return;
        // Connects the pavements round the corners, from each road to the next one on its left.
        End[] round = [.. junction.Round];
        for (var i = 0; i < round.Length && Settings.Corners != CornerType.Disabled; i++)
        {
            var (from, to) = (round[i], round[(i + 1) % round.Length]);
            if (!from.HasPavement || !to.HasPavement
                || !Settings.LoopPedestrianConnection && round.Length == 3 && Vector2.Dot(from.Outward, to.Outward) < -0.9f)
                continue;
            if (Settings.Corners == CornerType.Corner && CornerBetween(from, to) is { } corner)
            {
                Connect(from.AtLeft!, corner);
                Connect(corner, to.AtRight!);
            }
            else
                Connect(from.AtLeft!, to.AtRight!);
        }
    }

    /// <summary>
    /// Returns the middle of the crosswalk: between the stop line and the crossroad, or, where the road ends, before the place where cars
    /// turn round.
    /// </summary>
    Vector2 MiddleOfCrosswalk(End end) =>
        end.Place + end.Outward * ((junction.IsDeadEnd ? ToCrosswalk : -ToCrosswalk) + end.Crosswalk.Offset.Z);

    /// <summary>Adds a pavement node at the corner between two roads. Returns null if the pavement goes straight on.</summary>
    PedestrianNode? CornerBetween(End from, End to)
    {
        if (MathF.Abs(Curves.Cross(from.Outward, to.Outward)) < 0.2f)
            return null;
        var (left, right) = (from.AtLeft!.Position, to.AtRight!.Position);
        var place = Curves.Meet(Flat(left), from.Outward, Flat(right), to.Outward);
        var corner = new PedestrianNode(network.NewId(), new Vector3(place.X, (left.Y + right.Y) / 2, place.Y), PedestrianNodeType.Default,
            Width: Settings.PedestrianRouteWidth);
        network.PedestrianNodes.Add(corner);
        return corner;
    }

    internal static void Connect(PedestrianNode a, PedestrianNode b)
    {
        if (a == b || a.Connections.Contains(b.Id))
            return;
        a.Connections.Add(b.Id);
        b.Connections.Add(a.Id);
    }

    internal static float HeadingOf(Vector2 direction) => MathF.Atan2(direction.X, direction.Y) * Angles.ToDegrees;

    /// <summary>
    /// Returns the lamps of the lights at a road, with the roads whose cars see them: first those that face the approaching cars, then, if
    /// there is an additional light on the other side, those that face the other way.
    /// </summary>
    IEnumerable<(End Road, LightHead Lamps)> LampsAt(End end)
    {
        if (end.Light is { Enabled: false })
            return [];
        var location = end.Light?.LightLocation ?? Settings.LightLocation;
        var first = LampsOf(end, 0, location == LightLocation.Left ? -1 : 1, end.Outward);
        return location == LightLocation.RightLeft ? first.Concat(LampsOf(end, 1, -1, -end.Outward)) : first;
    }

    /// <summary>Returns the lamps of one light: on its post and arm, and on the post for the other directions of its type.</summary>
    IEnumerable<(End Road, LightHead Lamps)> LampsOf(End end, int number, int side, Vector2 facing)
    {
        const float near = 0.7f;
        var turn = number == 0 ? end.Light?.AngleOffsets.X : end.Light?.AngleOffsets.Y;
        var overRoad = facing == end.Outward ? side : -side;
        var isFlipped = end.Light?.FlipAngleOffsets.ElementAtOrDefault(number) ?? false;
        var offset = Settings.TrafficLightOffset + (end.Light?.TrafficLightOffset ?? default);
        var right = new Vector2(-end.Outward.Y, end.Outward.X) * side;
        var place = end.Place + end.Outward * (0.6f + offset.Z) + right * (end.HalfWidth + 0.7f + offset.X);
        var light = new LightHead(new Vector3(place.X, end.Position.Y + KerbHeight + offset.Y, place.Y), HeadingOf(facing) + (turn ?? 0),
            isFlipped ? -overRoad : overRoad);
        yield return (end, light);
        Vector2[] others = (end.Light?.SelectedLightPrefabType ?? Settings.SelectedLightPrefabType) switch
        {
            LightPrefabType.TwoWay => [-facing],
            LightPrefabType.FourWay => [-facing, new(facing.Y, -facing.X), new(-facing.Y, facing.X)],
            _ => [],
        };
        foreach (var other in others)
            if (junction.Ends.Where(road => road.In > 0 && Vector2.Dot(road.Outward, other) > near)
                .MaxBy(road => Vector2.Dot(road.Outward, other)) is { } seenFrom)
                yield return (seenFrom, light with { Heading = HeadingOf(other) + (turn ?? 0), Arm = 0 });
    }

    /// <summary>
    /// Returns the lamps for pedestrians: at both ends of the crosswalk, slightly beside it, each facing the opposite side.
    /// </summary>
    IEnumerable<LightHead> WalkerHeadsOf(End end)
    {
        const float beside = 1.6f, fromKerb = 0.6f;
        var offset = Settings.PedestrianLightOffset + (end.Light?.PedestrianLightOffset ?? default);
        var middle = MiddleOfCrosswalk(end) + end.Outward * (beside + offset.Z);
        var across = new Vector2(end.Outward.Y, -end.Outward.X);
        foreach (var side in new[] { across, -across })
        {
            var place = middle + side * (end.HalfWidth + fromKerb + offset.X);
            yield return new LightHead(new Vector3(place.X, end.Position.Y + KerbHeight + offset.Y, place.Y),
                HeadingOf(-side) + (end.Light?.PedestrianAngleOffset ?? 0));
        }
    }

    static Vector2 Flat(Vector3 place) => new(place.X, place.Z);
}
