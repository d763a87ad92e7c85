namespace CitySim.Workshop;

public sealed partial class RoadSegmentCreator
{
    /// <summary>Distance in metres from the middle at which a new end is placed.</summary>
    const float FirstReach = 15;

    /// <summary>
    /// Inserts a point into the line or way that passes nearest to the place. Returns the index of the point, or -1 if there is no line.
    /// </summary>
    public int AddPoint(Vector3 place)
    {
        var point = PointAt(place);
        if (Lines.Where(static line => line.Points.Length > 1)
            .MinBy(line => Vector3.Distance(Nearest(line.Points, point).Place, point)) is not { } line)
            return -1;
        var points = line.Points;
        var (number, _, nearest) = Nearest(points, point);
        var length = Vector3.Distance(points[number - 1], points[number]);
        line.Insert(number, length > 0 ? Vector3.Distance(points[number - 1], nearest) / length : 0);
        return number;
    }

    /// <summary>Extends the road to a place from its nearer end.</summary>
    public void ContinuePath(Vector3 place)
    {
        var point = PointAt(place);
        Points.Insert(Vector3.Distance(point, Points[0]) < Vector3.Distance(point, Points[^1]) ? 0 : Points.Count, point);
    }

    /// <summary>Cuts the road where it passes nearest to the place, and keeps the longer part.</summary>
    public void CutSegment(Vector3 place)
    {
        var (number, metres, nearest) = Nearest(Points, PointAt(place));
        var length = Points.Zip(Points.Skip(1), Vector3.Distance).Sum();
        if (Math.Min(metres, length - metres) < 1)
            return;
        if (metres < length / 2)
            Points = [nearest, .. Points.Skip(number).Where(point => Vector3.Distance(point, nearest) > 1)];
        else
            Points = [.. Points.Take(number).Where(point => Vector3.Distance(point, nearest) > 1), nearest];
    }

    /// <summary>
    /// Turns the segment into a custom one with the same ends, which can then be moved and changed one by one. The ring of a roundabout
    /// and the parking places of a road stay.
    /// </summary>
    public void ConvertToCustom()
    {
        if (!MayBeConverted)
            return;
        var (isRing, isBend) = (IsRing, RoadSegmentType is RoadSegmentType.TurnRoad or RoadSegmentType.OneWayTurn);
        if (IsRoad)
            TurnRoadPathSpeedLimit = StraightRoadPathSpeedLimit;
        else
            (ParkingLines, LaneGroups) = ([], []);
        Ends = [.. SegmentShapes.CustomEndsOf(this)];
        (RoadSegmentType, CustomCrossWalksData, CustomPedestrianNodesData) = (RoadSegmentType.CustomSegment, [], []);
        Roundabout.IsConverted = isRing;
        if (!isBend)
            return;
        // The usual ways across a custom segment don't keep the radius of the bend.
        foreach (var end in Ends)
            end.Paths = [.. Enumerable.Range(0, end.LanesIn).Select(static _ => new PathData())];
        LeadNewPaths();
    }

    /// <summary>Moves an end of a custom segment and turns it away from the middle.</summary>
    public void MoveEnd(int number, Vector3 place)
    {
        var end = Ends[number];
        end.Position = PointAt(place);
        end.Heading = MathF.Atan2(end.Position.X, end.Position.Z) * Angles.ToDegrees;
    }

    /// <summary>Moves new ends out of the middle, each into the largest gap between the others.</summary>
    public void PlaceNewEnds()
    {
        foreach (var end in Ends.Where(static end => end.Position == default).ToArray())
        {
            float[] taken = [.. Ends.Where(static other => other.Position != default)
                .Select(static other => MathF.Atan2(other.Position.X, other.Position.Z) * Angles.ToDegrees).Order()];
            var (gap, from) = taken.Length == 0 ? (0, 0)
                : taken.Select((angle, i) => (Gap: i + 1 < taken.Length ? taken[i + 1] - angle : taken[0] + 360 - angle, angle)).Max();
            var (sin, cos) = MathF.SinCos((from + gap / 2) * Angles.ToRadians);
            MoveEnd(Ends.IndexOf(end), PlaceOf(new Vector3(sin, 0, cos) * (IsRing ? Roundabout.OuterRadius : FirstReach)));
        }
    }

    /// <summary>
    /// Lets new ways across a custom segment begin as the usual ones from their end, one after the other. Where no car can come from, there
    /// are none.
    /// </summary>
    public void LeadNewPaths()
    {
        foreach (var (number, end) in Ends.Index())
        {
            foreach (var (i, path) in end.Paths.Index())
                if (path.Waypoints.Count == 0)
                    path.Waypoints = JunctionBuilder.UsualWay(this, number, i);
            end.Paths.RemoveAll(static path => path.Waypoints.Count == 0);
        }
    }

    /// <summary>
    /// Returns the point of the line nearest to the given one, with the index at which it would be inserted and its distance from the start
    /// in metres.
    /// </summary>
    internal static (int Number, float Metres, Vector3 Place) Nearest(IReadOnlyList<Vector3> line, Vector3 point)
    {
        var best = (Number: 1, Metres: 0f, Place: line[0]);
        var (nearest, driven) = (float.MaxValue, 0f);
        for (var i = 1; i < line.Count; i++)
        {
            var way = line[i] - line[i - 1];
            var share = Math.Clamp(Vector3.Dot(point - line[i - 1], way) / Math.Max(way.LengthSquared(), 1e-6f), 0, 1);
            var place = line[i - 1] + way * share;
            if (Vector3.Distance(place, point) is var distance && distance < nearest)
                (nearest, best) = (distance, (i, driven + way.Length() * share, place));
            driven += way.Length();
        }
        return best;
    }
}
