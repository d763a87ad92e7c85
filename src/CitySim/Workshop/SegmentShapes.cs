namespace CitySim.Workshop;

/// <summary>Calculates the ends and lines of each type of segment.</summary>
public static class SegmentShapes
{
    /// <summary>Directions of the near, left, far and right side.</summary>
    static readonly Vector2[] sides = [new(0, -1), new(-1, 0), new(0, 1), new(1, 0)];

    /// <summary>Creates a crossroad whose roads begin at these places and lead away from their centre.</summary>
    public static RoadSegmentCreator FromEnds(IReadOnlyList<Vector3> places)
    {
        var middle = places.Aggregate(static (a, b) => a + b) / places.Count;
        return new RoadSegmentCreator
        {
            RoadSegmentType = RoadSegmentType.CustomSegment, Position = middle, Ends = [.. places.Select(place => new SegmentEnd
                { Position = place - middle, Heading = MathF.Atan2(place.X - middle.X, place.Z - middle.Z) * Angles.ToDegrees })],
        };
    }

    /// <summary>Returns the places where roads can join the segment.</summary>
    public static IEnumerable<Vector3> EndsOf(RoadSegmentCreator segment) => segment.FindFault() != null ? []
        : segment.IsRoad ? RoadOf(segment, 0) is var road ? [road.TipAt(isLast: false), road.TipAt(isLast: true)] : []
        : JunctionOf(segment, 0).Ends.Select(static end => end.Position);

    internal static Road RoadOf(RoadSegmentCreator segment, int number)
    {
        var reach = segment.CrossroadWidth;
        List<Vector3> points = segment.RoadSegmentType switch
        {
            RoadSegmentType.CustomStraightRoad => [.. segment.Points],
            RoadSegmentType.TurnRoad or RoadSegmentType.OneWayTurn => [new(0, 0, -reach), default, new(-reach, 0, 0)],
            _ => [new(0, 0, -reach), new(0, 0, reach)],
        };
        if (segment.ShouldRevertDirection)
            points.Reverse();
        var turn = Angles.ToRotation(new Vector3(0, segment.Heading, 0));
        for (var i = 0; i < points.Count; i++)
            points[i] = segment.Position + Vector3.Transform(points[i], turn);
        return new Road(segment, number, Smooth(points, segment.BendRadius), points[0].Y, points[^1].Y);
    }

    internal static Junction JunctionOf(RoadSegmentCreator segment, int number) =>
        new(segment, segment.Position, EndsOfJunction(segment, number));

    static List<End> EndsOfJunction(RoadSegmentCreator segment, int number) => segment.RoadSegmentType switch
    {
        RoadSegmentType.CustomSegment => [.. segment.Ends.Select(end => new End
        {
            Segment = number, Position = segment.Position + Vector3.Transform(end.Position, TurnOf(segment)),
            Outward = DirectionOf(segment.Heading + end.Heading), In = end.LanesIn, Out = end.LanesOut,
            HasCrosswalk = end.HasCrosswalk && segment.AddCrosswalks, LeftTurns = end.LeftTurns, RightTurns = end.RightTurns,
            MayTurnBack = end.MayTurnBack, DividerWidth = segment.DividerWidth,
        })],
        RoadSegmentType.Roundabout => [.. Enumerable.Range(0, segment.Roundabout.EntranceNodeCount).Select(i =>
        {
            var (place, road) = segment.Roundabout.EntranceAt(i);
            var (sin, cos) = MathF.SinCos(place * MathF.Tau);
            var lanes = road.LaneCount > 0 ? road.LaneCount : segment.LaneCount;
            return EndAt(segment, number, new Vector2(cos, sin), segment.Roundabout.OuterRadius,
                road.Type == EntranceType.OnewayOut ? 0 : lanes, road.Type == EntranceType.OnewayIn ? 0 : lanes);
        })],
        _ => [.. Enumerable.Range(0, segment.DirectionCount < 4 ? 3 : 4).Select(i =>
        {
            var isSub = segment.RoadSegmentType == RoadSegmentType.MergeCrossRoad && i % 2 == 1
                || segment.RoadSegmentType == RoadSegmentType.MergeCrossRoadToOneWayRoad && i % 2 == 1 != segment.FlipSubLaneNode;
            var lanes = isSub ? segment.SubLaneCount : segment.LaneCount;
            // One of the two one-way roads leads in, the other one out.
            var isOneWay = isSub && segment.RoadSegmentType == RoadSegmentType.MergeCrossRoadToOneWayRoad;
            var leadsOut = i < 2 != segment.ShouldRevertDirection;
            return EndAt(segment, number, sides[i], isSub ? segment.SubTrafficNodeDistanceFromCenter : segment.CrossroadWidth,
                isOneWay && leadsOut ? 0 : lanes, isOneWay && !leadsOut ? 0 : lanes);
        })],
    };

    static End EndAt(RoadSegmentCreator segment, int number, Vector2 side, float distance, int lanesIn, int lanesOut)
    {
        var outward = Vector3.Transform(new Vector3(side.X, 0, side.Y), TurnOf(segment));
        return new End
        {
            Segment = number, Position = segment.Position + outward * distance, Outward = new Vector2(outward.X, outward.Z),
            In = lanesIn, Out = lanesOut, DividerWidth = segment.DividerWidth, HasCrosswalk = segment.AddCrosswalks,
            LeftTurns = segment.LeftTurnCount, RightTurns = segment.RightTurnCount, MayTurnBack = segment.UTurns,
        };
    }

    static Quaternion TurnOf(RoadSegmentCreator segment) => Angles.ToRotation(new Vector3(0, segment.Heading, 0));

    static Vector2 DirectionOf(float heading) =>
        MathF.SinCos(heading * Angles.ToRadians) is var (sin, cos) ? new Vector2(sin, cos) : default;

    /// <summary>Rounds the corners of a line. A bend is limited by the length of its two neighbouring stretches.</summary>
    static List<Vector2> Smooth(List<Vector3> points, float radius)
    {
        Vector2[] flat = [.. points.Select(static point => new Vector2(point.X, point.Z))];
        var corners = new (Vector2 Place, float Radius)[flat.Length];
        for (var i = 0; i < flat.Length; i++)
        {
            corners[i] = (flat[i], 0);
            if (i == 0 || i == flat.Length - 1)
                continue;
            var (before, after) = (flat[i - 1] - flat[i], flat[i + 1] - flat[i]);
            var half = MathF.Acos(Math.Clamp(Vector2.Dot(Vector2.Normalize(before), Vector2.Normalize(after)), -1, 1)) / 2;
            corners[i].Radius = Math.Min(radius, Math.Min(before.Length(), after.Length()) * 0.48f * MathF.Tan(half));
        }
        // Points on a straight line need no bend.
        return Curves.Round([.. corners.Where((_, i) =>
            i == 0 || i == corners.Length - 1 || IsBend(flat[i - 1], flat[i], flat[i + 1]))]);
    }

    static bool IsBend(Vector2 before, Vector2 at, Vector2 after) =>
        MathF.Abs(Curves.Cross(Vector2.Normalize(at - before), Vector2.Normalize(after - at))) > 0.01f;
}
