namespace CitySim.Workshop;

public sealed partial class RoadSegmentCreator
{
    /// <summary>
    /// Places of all points that can be dragged: the ends and car parks of a custom crossroad, the line of a road, and the points of ways.
    /// </summary>
    public List<Vector3> Handles => [.. Grips.Select(grip => PlaceOf(grip.Point))];

    IEnumerable<(Vector3 Point, Action<Vector3> Move)> Grips =>
    [
        .. (HasOwnEnds ? Ends : []).Select((end, i) => (end.Position, (Action<Vector3>)(place => MoveEnd(i, place)))),
        .. (HasOwnEnds ? LineDatas : []).Select(row =>
            (row.LineStartPointLocal, (Action<Vector3>)(place => row.LineStartPointLocal = PointAt(place)))),
        .. Lines.SelectMany(line => line.Points.Select((point, i) => (point, (Action<Vector3>)(place => line.Move(i, PointAt(place)))))),
    ];

    /// <summary>The line of a road, the ways across a custom crossroad, and those to and from parking places.</summary>
    IEnumerable<PointLine> Lines =>
    [
        .. HasOwnEnds ? Ends.SelectMany(static end => end.Paths.Select(static path => new PointLine(path.Waypoints)))
            .Concat(LineDatas.SelectMany(static row => row.Lines)) : [new PointLine(Points)],
        .. ParkingLines.SelectMany(static row => row.Lines),
    ];

    /// <summary>Number of the first handle that belongs to a way. These points can be placed freely, all others on a grid.</summary>
    public int FirstOfWays => HasOwnEnds ? Ends.Count + LineDatas.Count : Points.Count;

    /// <summary>Moves the point with this number in <see cref="Handles"/>.</summary>
    public void MoveHandle(int number, Vector3 place) => Grips.ElementAt(number).Move(place);

    /// <summary>
    /// Removes the point nearest to the place from its line. Returns false if there is none within reach, or if the line needs it.
    /// </summary>
    public bool RemovePoint(Vector3 place, float reach)
    {
        var (line, number, away) = Lines
            .SelectMany(line => line.Points.Select((point, i) => (Line: line, i, Away: Vector3.Distance(PlaceOf(point), place))))
            .OrderBy(static at => at.Away).FirstOrDefault();
        if (line == null || line.Points.Length <= 2 || away > reach)
            return false;
        line.RemoveAt(number);
        return true;
    }

    /// <summary>
    /// Gives the ways to and from a row of parking places points that can be dragged, or removes them, so that the ways follow from the
    /// places again.
    /// </summary>
    public void ShapeWays(ParkingRow row)
    {
        if (row.HasPoints)
            row.Lead([], []);
        else if (row is ParkingLineData { } line)
            Shape(line);
        else if (row is ParkingLineSettings { } beside)
            Shape(beside);
    }

    void Shape(ParkingLineData row)
    {
        var ahead = ParkingLineData.Direction(row.NodeDirection) * ParkingLotBuilder.InLine;
        var target = row.HasTarget ? row.TargetTrafficNode : row.SourceTrafficNode;
        row.Lead(Between(Ends[row.SourceTrafficNode].Position, row.LineStartPointLocal - ahead),
            Between(row.LineStartPointLocal + ahead, Ends[target].Position));
    }

    void Shape(ParkingLineSettings row)
    {
        var road = SegmentShapes.RoadOf(this, 0);
        var (beside, along) = road.At(row.IsOnOtherSide ? road.Length - row.Start : row.Start);
        var ahead = new Vector3(along.X, 0, along.Y) * (row.IsOnOtherSide ? -1 : 1);
        var middle = beside + new Vector3(ahead.Z, 0, -ahead.X) * (LaneCount * LaneWidth + row.Aside / 2);
        row.Lead(Between(PointAt(middle - ahead * row.WayIn), PointAt(middle - ahead * 2)),
            Between(PointAt(middle + ahead * 2), PointAt(middle + ahead * row.WayOut)));
    }

    static List<Vector3> Between(Vector3 from, Vector3 to) => [Vector3.Lerp(from, to, 1 / 3f), Vector3.Lerp(from, to, 2 / 3f)];
}
