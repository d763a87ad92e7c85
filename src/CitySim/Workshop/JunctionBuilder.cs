using CitySim.Roads;
using CitySim.Roads.Records;

namespace CitySim.Workshop;

/// <summary>Builds the lanes, traffic lights and crosswalks of a crossroad.</summary>
sealed class JunctionBuilder(RoadNetwork network, Junction junction)
{
    /// <summary>Distance in metres from the stop line to the crosswalk.</summary>
    const float ToCrosswalk = 2;

    /// <summary>Distance in metres from the kerb to where people wait.</summary>
    const float OnPavement = 1;

    const float KerbHeight = 0.15f;

    /// <summary>The arrows for left turns, one group for each group of the roads' other lights. Empty if there are none.</summary>
    readonly List<LightGroup> arrows = [];

    RoadSegmentCreator Settings => junction.Settings;

    internal void Build()
    {
        var groups = HasLights ? LightTimes.GroupsOf([.. junction.Ends.Select(static end => end.Outward)]) : [];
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

    bool HasLights => Settings.AddTrafficLights && junction.Ends.Count > 2 && Settings.RoadSegmentType != RoadSegmentType.Roundabout;

    Crossroad AddCrossroad(int[] groups)
    {
        var count = groups.Length == 0 ? 0 : groups.Max() + 1;
        var crossroad = new Crossroad(network.NewId(), junction.Middle, [], [.. Enumerable.Range(0, count).Select(group =>
            new LightGroup(LightTimes.Shift(LightTimes.Cycle(group, count), Settings.LightShift),
                [.. junction.Ends.Where((_, i) => groups[i] == group).SelectMany(HeadsOf)], Settings.TriggerDistance)
            {
                WalkerHeads = [.. junction.Ends.Where((end, i) => Settings.AddPedestrianNodes && end.HasCrosswalk
                    && WalkersWith(groups[i], count) == group).SelectMany(WalkerHeadsOf)],
            })]);
        if (Settings is { LeftArrows: true, HasTimedLights: true })
            arrows.AddRange(Enumerable.Range(0, count).Select(group => new LightGroup(LightTimes.Shift(
                LightTimes.Arrow(LightTimes.Cycle(group, count), Settings.ArrowShift, Settings.ArrowDuration), Settings.LightShift), [])
                { IsArrow = true }));
        crossroad.LightGroups.AddRange(arrows);
        network.Crossroads.Add(crossroad);
        return crossroad;
    }

    /// <summary>Returns the group with which people cross the roads of another group: the next one.</summary>
    static int WalkersWith(int group, int count) => (group + 1) % count;

    internal void AddNodes(Crossroad crossroad, int[] groups)
    {
        foreach (var (i, end) in junction.Ends.Index())
        {
            var isOneWayEnd = junction.IsDeadEnd && (end.In == 0 || end.Out == 0);
            end.Node = new TrafficNode(network.NewId(), end.Position, HeadingOf(end.Outward), crossroad.Id,
                isOneWayEnd ? TrafficNodeType.DestroyVehicle : TrafficNodeType.Default, end.In, end.Out, Settings.LaneWidth,
                groups.Length == 0 ? -1 : groups[i], HasCrosswalk: end.HasCrosswalk, ChanceToSpawn: end.Road?.Settings.ChanceToSpawn ?? 1)
                { DividerWidth = end.Divider };
            network.Nodes.Add(end.Node);
            crossroad.Nodes.Add(end.Node.Id);
        }
    }

    void AddTurns()
    {
        // Where a road only bends, all of its lanes follow the bend.
        var isBend = junction.Ends.Count == 2;
        RoadArm[] arms = [.. junction.Ends.Select(end => new RoadArm(end.Outward, end.In, end.Out)
            { LeftTurns = isBend ? end.In : end.LeftTurns, RightTurns = isBend ? end.In : end.RightTurns,
                HasLeftLanes = arrows.Count > 0 })];
        var planned = new List<LaneTurn>();
        for (var from = 0; from < arms.Length; from++)
        {
            foreach (var turn in TurnPlan.From(arms, from))
            {
                planned.Add(turn);
                Add(from, turn);
            }
            if (junction.Ends[from] is { MayTurnBack: true, In: > 0, Out: > 0 } end)
                AddTurnBack(end, 0);
        }
        foreach (var (from, turn) in TurnPlan.Missing(arms, planned))
            Add(from, turn);
    }

    void Add(int number, LaneTurn turn)
    {
        var (from, to) = (junction.Ends[number], junction.Ends[turn.To]);
        var start = from.Node.LanePoint(LaneSide.Right, turn.Lane);
        var end = to.Node.LanePoint(LaneSide.Left, turn.TargetLane);
        var (a, b) = (Flat(start), Flat(end));
        // If the two lines don't meet ahead, the path leads straight across.
        var isStraight = MathF.Abs(Curves.Cross(from.Outward, to.Outward)) < 0.2f
            || Curves.Meet(a, from.Outward, b, to.Outward) is var corner
            && (Vector2.Dot(corner - a, from.Outward) > -0.1f || Vector2.Dot(corner - b, to.Outward) > -0.1f);
        var points = Curves.Turn(a, from.Outward, b, to.Outward, isStraight).ToArray();
        network.Paths.Add(new LanePath(network.NewId(), from.Node.Id, LaneSide.Right, turn.Lane, to.Node.Id, turn.TargetLane,
            [.. points.Select((point, i) => new Waypoint(
                new Vector3(point.X, float.Lerp(start.Y, end.Y, i / (points.Length - 1f)), point.Y),
                turn.IsTurn ? Settings.TurnRoadPathSpeedLimit : Settings.StraightRoadPathSpeedLimit))],
            turn.IsTurn, turn.IsTurn ? turn.Angle < 0 ? -1 : 0 : 1,
            LightGroup: turn is { IsTurn: true, Angle: < 0 } ? ArrowFor(from) : -1));
    }

    /// <summary>
    /// Returns the group of the arrow for left turns from a road, and puts the arrow beside the road's light. -1 if there are no arrows.
    /// </summary>
    int ArrowFor(End end)
    {
        if (arrows.Count == 0)
            return -1;
        var heads = arrows[end.Node.LightGroup].Heads;
        if (HeadsOf(end).First() is var head && !heads.Contains(head))
            heads.Add(head);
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
            var light = groups.Length == 0 ? -1 : WalkersWith(groups[i], groups.Max() + 1);
            var aside = new Vector2(end.Outward.Y, -end.Outward.X) * (end.HalfWidth(Settings.LaneWidth) + OnPavement);
            var middle = end.Place - end.Outward * (end.HasCrosswalk ? ToCrosswalk : 0);
            end.AtRight = AddPavement(middle + aside);
            end.AtLeft = AddPavement(middle - aside);
            if (end.HasCrosswalk || junction.IsDeadEnd)
                Connect(end.AtRight, end.AtLeft);

            PedestrianNode AddPavement(Vector2 place)
            {
                var node = new PedestrianNode(network.NewId(), new Vector3(place.X, end.Position.Y + KerbHeight, place.Y),
                    PedestrianNodeType.Default,
                    end.HasCrosswalk ? end.Node.Id : 0, end.HasCrosswalk ? crossroad.Id : 0, end.HasCrosswalk ? light : -1);
                network.PedestrianNodes.Add(node);
                return node;
            }
        }
        if (junction.IsDeadEnd)
            return;
        // Connects the pavements round the corners, from each road to the next one on its left.
        End[] round = [.. junction.Ends.OrderBy(static end => MathF.Atan2(end.Outward.Y, end.Outward.X))];
        for (var i = 0; i < round.Length && Settings.Corners != CornerType.Disabled; i++)
            if (Settings.Corners == CornerType.Corner && CornerBetween(round[i], round[(i + 1) % round.Length]) is { } corner)
            {
                Connect(round[i].AtLeft!, corner);
                Connect(corner, round[(i + 1) % round.Length].AtRight!);
            }
            else
                Connect(round[i].AtLeft!, round[(i + 1) % round.Length].AtRight!);
    }

    /// <summary>Adds a pavement node at the corner between two roads. Returns null if the pavement goes straight on.</summary>
    PedestrianNode? CornerBetween(End from, End to)
    {
        if (MathF.Abs(Curves.Cross(from.Outward, to.Outward)) < 0.2f)
            return null;
        var (left, right) = (from.AtLeft!.Position, to.AtRight!.Position);
        var place = Curves.Meet(Flat(left), from.Outward, Flat(right), to.Outward);
        var corner = new PedestrianNode(network.NewId(), new Vector3(place.X, (left.Y + right.Y) / 2, place.Y), PedestrianNodeType.Default);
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
    /// Returns the lamps beside the road that face the approaching cars. An additional lamp on the other side faces the other way.
    /// </summary>
    IEnumerable<LightHead> HeadsOf(End end)
    {
        if (Settings.LightLocation != LightLocation.Left)
            yield return HeadAt(end, 1, HeadingOf(end.Outward));
        if (Settings.LightLocation != LightLocation.Right)
            yield return HeadAt(end, -1, HeadingOf(Settings.LightLocation == LightLocation.Left ? end.Outward : -end.Outward));
    }

    LightHead HeadAt(End end, int side, float heading)
    {
        var offset = Settings.TrafficLightOffset;
        var right = new Vector2(-end.Outward.Y, end.Outward.X) * side;
        var place = end.Place + end.Outward * (0.6f + offset.Z) + right * (end.HalfWidth(Settings.LaneWidth) + 0.7f + offset.X);
        return new LightHead(new Vector3(place.X, end.Position.Y + KerbHeight + offset.Y, place.Y), heading);
    }

    /// <summary>
    /// Returns the lamps for pedestrians: at both ends of the crosswalk, slightly beside it, each facing the opposite side.
    /// </summary>
    IEnumerable<LightHead> WalkerHeadsOf(End end)
    {
        const float beside = 1.6f, fromKerb = 0.6f;
        var middle = end.Place - end.Outward * (ToCrosswalk - beside);
        var across = new Vector2(end.Outward.Y, -end.Outward.X);
        foreach (var side in new[] { across, -across })
        {
            var place = middle + side * (end.HalfWidth(Settings.LaneWidth) + fromKerb);
            yield return new LightHead(new Vector3(place.X, end.Position.Y + KerbHeight, place.Y), HeadingOf(-side));
        }
    }

    static Vector2 Flat(Vector3 place) => new(place.X, place.Z);
}
