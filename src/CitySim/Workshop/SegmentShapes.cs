/*
 * Turns the settings of a road segment into geometry: a line with rounded corners for a road, and
 * a set of ends with position, direction and lane counts for a junction. Points in the settings
 * are local; RoadOf and JunctionOf turn them by the segment's heading and move them to its
 * position. EndsIn brings both kinds into the same form, on which joining segments, converting to
 * custom ends and listing places to connect rest. Nothing is kept between calls: lists and ends
 * are built anew, so they can be changed in place without touching the settings.
 */
namespace CitySim.Workshop;

/// <summary>Calculates the ends and lines of each type of segment.</summary>
public static class SegmentShapes
{
    /// <summary>Greatest number of roads that a new crossroad joins.</summary>
    const int MostJoined = 8;

    /// <summary>Directions of the near, left, far and right side.</summary>
    static readonly Vector2[] sides = [new(0, -1), new(-1, 0), new(0, 1), new(1, 0)];

    /// <summary>Creates a crossroad whose roads begin at these places and lead away from their centre.</summary>
    public static RoadSegmentCreator FromEnds(IReadOnlyList<Vector3> places)
    {
        // Aggregate has no seed here, so an empty list throws.
        var middle = places.Aggregate(static (a, b) => a + b) / places.Count;
        // Atan2 gets X before Z, so heading 0 points along +Z and 90 along +X. DirectionOf is the
        // reverse of this.
        return new RoadSegmentCreator
        {
            RoadSegmentType = RoadSegmentType.CustomSegment, Position = middle, Ends = [.. places.Select(place => new SegmentEnd
                { Position = place - middle, Heading = MathF.Atan2(place.X - middle.X, place.Z - middle.Z) * Angles.ToDegrees })],
        };
    }

    /// <summary>
    /// Creates a crossroad that joins one end of each segment: those that are nearest to each other. Ends of crossroads only count if they
    /// are free. Returns null if there are fewer than two segments, or if they already meet.
    /// </summary>
    public static RoadSegmentCreator? CreateIntersection(IReadOnlyList<RoadSegmentCreator> segments, Func<Vector3, bool>? isFree = null)
    {
        // Chosen ends closer together than this many metres count as already meeting.
        const float least = 6;
        // Limits the search, which tries each combination: 8 segments with 4 ends give 65,536 and
        // pass, with 5 ends 390,625 and are refused.
        const int mostChoices = 100_000;
        End[][] choices = [.. segments.Select(segment =>
            EndsIn(segment).Where(end => segment.IsRoad || isFree == null || isFree(end.Position)).ToArray())];
        // A segment without a usable end makes the product 0, which also ends here, so the search
        // below has at least one combination. The product is a long so that it doesn't overflow an
        // int.
        if (choices.Length is < 2 or > MostJoined
            || choices.Aggregate(1L, static (count, ends) => count * ends.Length) is < 1 or > mostChoices)
            return null;
        // Starts with one empty combination, since SelectMany over none would yield none. Each
        // segment then extends every combination by each of its ends: two roads with two ends give
        // 4.
        IEnumerable<End[]> combinations = [[]];
        foreach (var ends in choices)
            combinations = combinations.SelectMany(chosen => ends.Select(end => (End[])[.. chosen, end]));
        // The best combination has the least sum of squared distances to its own mean position.
        // The pattern only names that mean within the expression; it matches in every case.
        var best = combinations.MinBy(static ends =>
            MiddleOf(ends) is var middle ? ends.Sum(end => Vector3.DistanceSquared(end.Position, middle)) : 0)!;
        if (best.Index().Any(a => best.Take(a.Index).Any(b => Vector3.Distance(a.Item.Position, b.Position) < least)))
            return null;
        // The new crossroad lies on the other side of each end, so direction and lanes swap:
        // outward from the old segment is towards the new middle, and lanes that leave the old
        // segment enter the new one. An end with 2 lanes in and 1 out gets LanesIn 1 and LanesOut
        // 2.
        var middle = MiddleOf(best);
        return new RoadSegmentCreator
        {
            RoadSegmentType = RoadSegmentType.CustomSegment, Position = middle,
            Ends = [.. best.Select(end => new SegmentEnd
            {
                Position = end.Position - middle, Heading = HeadingOf(-end.Outward), LanesIn = end.Out, LanesOut = end.In,
                DividerWidth = end.DividerWidth, LaneWidth = end.LaneWidth,
            })],
        };

        static Vector3 MiddleOf(End[] ends) => ends.Aggregate(Vector3.Zero, static (sum, end) => sum + end.Position) / ends.Length;
    }

    /// <summary>
    /// The number 0 only fills End.Segment, which the callers here don't read. A road yields its
    /// first end, then its last.
    /// </summary>
    static IEnumerable<End> EndsIn(RoadSegmentCreator segment) => segment.IsRoad
        ? new[] { false, true }.Select(isLast => EndOf(RoadOf(segment, 0), isLast)) : JunctionOf(segment, 0).Ends;

    /// <summary>Returns the ends of a segment in the form in which a custom segment keeps them.</summary>
    internal static IEnumerable<SegmentEnd> CustomEndsOf(RoadSegmentCreator segment) => EndsIn(segment).Select(end =>
        new SegmentEnd
        {
            Position = segment.PointAt(end.Position), Heading = HeadingOf(end.Outward) - segment.Heading, LanesIn = end.In,
            LanesOut = end.Out, HasCrosswalk = end.HasCrosswalk,
            HasPedestrianNodes = end.HasPavement || !segment.AddPedestrianNodes, LeftTurns = end.LeftTurns, RightTurns = end.RightTurns,
            MayTurnBack = end.MayTurnBack, DividerWidth = end.DividerWidth,
        });

    /// <summary>
    /// Sets no turns, pavement or crosswalk flags, so these keep the defaults of End.
    /// </summary>
    static End EndOf(Road road, bool isLast) => new()
    {
        Segment = road.Segment, Position = road.TipAt(isLast), Outward = -road.InwardAt(isLast), In = road.LanesAt(isLast).In,
        Out = road.LanesAt(isLast).Out, DividerWidth = road.Settings.DividerWidth, LaneWidth = road.Settings.LaneWidth,
        Crosswalk = road.Settings.Crosswalk,
    };

    /// <summary>Returns the places where roads can join the segment.</summary>
    public static IEnumerable<Vector3> EndsOf(RoadSegmentCreator segment) => segment.FindFault() != null ? []
        : EndsIn(segment).Select(static end => end.Position);

    internal static Road RoadOf(RoadSegmentCreator segment, int number)
    {
        // Measured from the middle, so a straight road is twice as long as this.
        var reach = segment.CrossroadWidth;
        // The line in local space. Drawn points are copied, because the list is reversed and moved
        // in place below. A turn leads from the near side through the middle to the left side, and
        // a custom segment uses its first two ends.
        List<Vector3> points = segment.RoadSegmentType switch
        {
            RoadSegmentType.CustomStraightRoad => [.. segment.Points],
            RoadSegmentType.TurnRoad or RoadSegmentType.OneWayTurn => [new(0, 0, -reach), default, new(-reach, 0, 0)],
            RoadSegmentType.CustomSegment => LineBetween(segment.Ends[0], segment.Ends[1]),
            _ => [new(0, 0, -reach), new(0, 0, reach)],
        };
        // Swaps the road's first and last end, and must come before their heights are read below.
        if (segment.ShouldRevertDirection && !segment.HasOwnEnds)
            points.Reverse();
        var turn = Angles.ToRotation(new Vector3(0, segment.Heading, 0));
        for (var i = 0; i < points.Count; i++)
            points[i] = segment.Position + Vector3.Transform(points[i], turn);
        // Only X and Z form the line. Of the heights, those of the two ends are passed on, and
        // those of points in between are dropped.
        return new Road(segment, number, Smooth(points.ConvertAll(static point => new Vector2(point.X, point.Z)), segment.BendRadius),
            points[0].Y, points[^1].Y);
    }

    /// <summary>Returns a line from one end of a custom segment to another, with a bend where their directions meet.</summary>
    static List<Vector3> LineBetween(SegmentEnd from, SegmentEnd to)
    {
        var (along, alongThere) = (DirectionOf(from.Heading), DirectionOf(to.Heading));
        // The cross product of unit vectors is the sine of their angle, so directions within about
        // 11.5 degrees of parallel get a straight line. Their meeting point would be far away or
        // not exist.
        if (MathF.Abs(Curves.Cross(along, alongThere)) < 0.2f)
            return [from.Position, to.Position];
        var bend = Curves.Meet(new(from.Position.X, from.Position.Z), along, new(to.Position.X, to.Position.Z), alongThere);
        return [from.Position, new(bend.X, (from.Position.Y + to.Position.Y) / 2, bend.Y), to.Position];
    }

    internal static Junction JunctionOf(RoadSegmentCreator segment, int number)
    {
        var ends = EndsOfJunction(segment, number);
        foreach (var (i, end) in ends.Index())
        {
            // The index of an end selects its entry in the segment's lists, so the order from
            // EndsOfJunction matters. Ends beyond the list have no light.
            end.Light = segment.LightObjectDatas.ElementAtOrDefault(i);
            // The flags can only be switched off here, not on. Custom ends carry their own, so the
            // lists by road don't apply to them.
            end.HasCrosswalk &= segment.HasOwnEnds || IsOn(segment.CustomCrossWalksData, i);
            end.HasPavement &= segment.AddPedestrianNodes && (segment.HasOwnEnds || IsOn(segment.CustomPedestrianNodesData, i));
        }
        return new Junction(segment, segment.Position, ends);

        // Roads without an entry count as on: a list with a single false switches off road 0
        // alone.
        static bool IsOn(List<bool> roads, int number) => number >= roads.Count || roads[number];
    }

    static List<End> EndsOfJunction(RoadSegmentCreator segment, int number) => segment.RoadSegmentType switch
    {
        RoadSegmentType.CustomSegment => [.. segment.Ends.Select(end => new End
        {
            Segment = number, Position = segment.Position + Vector3.Transform(end.Position, TurnOf(segment)),
            Outward = DirectionOf(segment.Heading + end.Heading), In = end.LanesIn, Out = end.LanesOut,
            LaneWidth = end.LaneWidth > 0 ? end.LaneWidth : segment.LaneWidth, Crosswalk = end.Crosswalk ?? segment.Crosswalk,
            HasPavement = end.HasPedestrianNodes, HasCrosswalk = end.HasCrosswalk && segment.AddCrosswalks,
            LeftTurns = end.LeftTurns, RightTurns = end.RightTurns,
            MayTurnBack = end.MayTurnBack, DividerWidth = end.DividerWidth > 0 ? end.DividerWidth : segment.DividerWidth,
            Paths = end.Paths,
        })],
        RoadSegmentType.Roundabout => [.. Enumerable.Range(0, segment.Roundabout.EntranceNodeCount).Select(i =>
        {
            var (place, road) = segment.Roundabout.EntranceAt(i);
            // Share 0 lies along +X and 0.25 along +Z, before the segment's heading is added.
            var (sin, cos) = MathF.SinCos(place * MathF.Tau);
            var lanes = road.LaneCount > 0 ? road.LaneCount : segment.LaneCount;
            // In and out are seen from the roundabout: a road that only leads out has no lanes in,
            // and the reverse.
            return EndAt(segment, number, new Vector2(cos, sin), segment.Roundabout.OuterRadius + road.AdditiveOffset,
                road.Type == EntranceType.OnewayOut ? 0 : lanes, road.Type == EntranceType.OnewayIn ? 0 : lanes,
                road.AdditiveRotation, road.DividerWidth);
        })],
        _ => [.. Enumerable.Range(0, segment.DirectionCount < 4 ? 3 : 4).Select(i =>
        {
            // Roads are numbered as in sides, so odd ones are left and right. For one-way roads,
            // FlipSubLaneNode picks near and far instead. With three roads the right one is
            // missing.
            var isSub = segment.RoadSegmentType == RoadSegmentType.MergeCrossRoad && i % 2 == 1
                || segment.RoadSegmentType == RoadSegmentType.MergeCrossRoadToOneWayRoad && i % 2 == 1 != segment.FlipSubLaneNode;
            var lanes = isSub ? segment.SubLaneCount : segment.LaneCount;
            // One of the two one-way roads leads in, the other one out.
            var isOneWay = isSub && segment.RoadSegmentType == RoadSegmentType.MergeCrossRoadToOneWayRoad;
            // The two one-way roads lie opposite each other, as 0 and 2 or 1 and 3, so one is
            // below 2 and the other isn't. Unless reverted, the left one leads out and the right
            // one in.
            var leadsOut = i < 2 != segment.ShouldRevertDirection;
            return EndAt(segment, number, sides[i], isSub ? segment.SubTrafficNodeDistanceFromCenter : segment.CrossroadWidth,
                isOneWay && leadsOut ? 0 : lanes, isOneWay && !leadsOut ? 0 : lanes);
        })],
    };

    /// <summary>
    /// Creates an end in a direction from the middle. The road can be turned by an angle in degrees, and have a divider of its own; 0 is
    /// that of the segment.
    /// </summary>
    static End EndAt(RoadSegmentCreator segment, int number, Vector2 side, float distance, int lanesIn, int lanesOut,
        float turn = 0, float divider = 0)
    {
        var aside = new Vector3(side.X, 0, side.Y);
        // The extra turn changes only the direction of the road. Its position below uses the
        // segment's heading alone, so the road pivots where it begins.
        var outward = Vector3.Transform(aside, Angles.ToRotation(new Vector3(0, segment.Heading + turn, 0)));
        return new End
        {
            Segment = number, Position = segment.Position + Vector3.Transform(aside, TurnOf(segment)) * distance,
            Outward = new Vector2(outward.X, outward.Z), In = lanesIn, Out = lanesOut,
            LaneWidth = segment.LaneWidth, Crosswalk = segment.Crosswalk,
            DividerWidth = divider > 0 ? divider : segment.DividerWidth, HasCrosswalk = segment.AddCrosswalks,
            LeftTurns = segment.LeftTurnCount, RightTurns = segment.RightTurnCount, MayTurnBack = segment.UTurns,
        };
    }

    static Quaternion TurnOf(RoadSegmentCreator segment) => Angles.ToRotation(new Vector3(0, segment.Heading, 0));

    static float HeadingOf(Vector2 direction) => JunctionBuilder.HeadingOf(direction);

    static Vector2 DirectionOf(float heading) =>
        MathF.SinCos(heading * Angles.ToRadians) is var (sin, cos) ? new Vector2(sin, cos) : default;

    /// <summary>
    /// Rounds the corners of a line. A bend is limited by the length of its two neighbouring stretches. Points that lie close to an end are
    /// left out.
    /// </summary>
    internal static List<Vector2> Smooth(List<Vector2> points, float radius)
    {
        const float near = 0.3f;
        // The first and last point stay in any case. Points that coincide with a neighbour would
        // give a stretch of length 0, which can't be normalized below.
        Vector2[] flat = [.. points.Where((point, i) => i == 0 || i == points.Count - 1
            || Vector2.Distance(point, points[0]) > near && Vector2.Distance(point, points[^1]) > near
            && Vector2.Distance(point, points[i - 1]) > near)];
        var corners = new (Vector2 Place, float Radius)[flat.Length];
        for (var i = 0; i < flat.Length; i++)
        {
            // Radius 0 keeps the first and last point where they are.
            corners[i] = (flat[i], 0);
            if (i == 0 || i == flat.Length - 1)
                continue;
            var (before, after) = (flat[i - 1] - flat[i], flat[i + 1] - flat[i]);
            // Half the angle between the two stretches, 45 degrees at a right-angled corner.
            // Rounding can push the dot product slightly past 1, for which Acos returns NaN, hence
            // the clamp.
            var half = MathF.Acos(Math.Clamp(Vector2.Dot(Vector2.Normalize(before), Vector2.Normalize(after)), -1, 1)) / 2;
            // A bend takes up radius / tan(half) of each stretch. Holding that to 0.48 of the
            // shorter one keeps bends at both ends of a stretch from overlapping. At a right angle
            // between 10 m and 20 m, the radius is at most 4.8 m.
            corners[i].Radius = Math.Min(radius, Math.Min(before.Length(), after.Length()) * 0.48f * MathF.Tan(half));
        }
        // Points on a straight line need no bend.
        return Curves.Round([.. corners.Where((_, i) =>
            i == 0 || i == corners.Length - 1 || IsBend(flat[i - 1], flat[i], flat[i + 1]))]);
    }

    /// <summary>
    /// Compares the sine of the change in direction, so less than about 0.6 degrees counts as
    /// straight.
    /// </summary>
    static bool IsBend(Vector2 before, Vector2 at, Vector2 after) =>
        MathF.Abs(Curves.Cross(Vector2.Normalize(at - before), Vector2.Normalize(after - at))) > 0.01f;
}
