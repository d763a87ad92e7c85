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
        .. Lines.SelectMany(line => line.Select((point, i) => (point, (Action<Vector3>)(place => line[i] = PointAt(place))))),
    ];

    /// <summary>The line of a road, the ways across a custom crossroad, and those to and from parking places.</summary>
    IEnumerable<List<Vector3>> Lines => HasOwnEnds
        ? Ends.SelectMany(static end => end.Paths.Select(static path => path.Waypoints))
            .Concat(LineDatas.SelectMany(static row => new[] { row.EnterPath, row.ExitPath }))
        : [Points, .. ParkingLines.SelectMany(static row => new[] { row.EnterPath, row.ExitPath })];

    /// <summary>Moves the point with this number in <see cref="Handles"/>.</summary>
    public void MoveHandle(int number, Vector3 place) => Grips.ElementAt(number).Move(place);

    /// <summary>
    /// Removes the point nearest to the place from its line. Returns false if there is none within reach, or if the line needs it.
    /// </summary>
    public bool RemovePoint(Vector3 place, float reach)
    {
        var (line, number) = Lines.SelectMany(static line => line.Select((_, i) => (line, i)))
            .OrderBy(at => Vector3.Distance(PlaceOf(at.line[at.i]), place)).FirstOrDefault();
        if (line == null || line.Count <= 2 || Vector3.Distance(PlaceOf(line[number]), place) > reach)
            return false;
        line.RemoveAt(number);
        return true;
    }

    /// <summary>
    /// Gives the ways to and from a row of parking places points that can be dragged, or removes them, so that the ways are straight again.
    /// </summary>
    public void ShapeWays(ParkingLineData row)
    {
        if (row.EnterPath.Count + row.ExitPath.Count > 0)
        {
            (row.EnterPath, row.ExitPath) = ([], []);
            return;
        }
        var ahead = ParkingLineData.Direction(row.NodeDirection) * ParkingLotBuilder.InLine;
        var target = row.HasTarget ? row.TargetTrafficNode : row.SourceTrafficNode;
        row.EnterPath = Between(Ends[row.SourceTrafficNode].Position, row.LineStartPointLocal - ahead);
        row.ExitPath = Between(row.LineStartPointLocal + ahead, Ends[target].Position);
    }

    /// <summary>Does the same for a row of parking places beside a road.</summary>
    public void ShapeWays(ParkingLineSettings row)
    {
        if (row.EnterPath.Count + row.ExitPath.Count > 0)
        {
            (row.EnterPath, row.ExitPath) = ([], []);
            return;
        }
        var road = SegmentShapes.RoadOf(this, 0);
        var (beside, along) = road.At(row.IsOnOtherSide ? road.Length - row.Start : row.Start);
        var ahead = new Vector3(along.X, 0, along.Y) * (row.IsOnOtherSide ? -1 : 1);
        var middle = beside + new Vector3(ahead.Z, 0, -ahead.X) * (LaneCount * LaneWidth + row.Aside / 2);
        row.EnterPath = Between(PointAt(middle - ahead * row.WayIn), PointAt(middle - ahead * 2));
        row.ExitPath = Between(PointAt(middle + ahead * 2), PointAt(middle + ahead * row.WayOut));
    }

    static List<Vector3> Between(Vector3 from, Vector3 to) => [Vector3.Lerp(from, to, 1 / 3f), Vector3.Lerp(from, to, 2 / 3f)];
}
