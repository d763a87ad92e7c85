using CitySim.Workshop;
using Engine.Input;
using Engine.Interface;

namespace Veyra.Play.Workshop;

// Keys and mouse while roads are laid.
public sealed partial class RoadWorkshop
{
    void ReadKeys()
    {
        var isCommand = Devices.IsDown(Key.LeftControl) || Devices.IsDown(Key.RightControl);
        if (Devices.IsPressed(Key.Space))
            Drive().Forget();
        else if (isCommand && Devices.IsPressed(Key.S))
            Save();
        else if (isCommand && (Devices.IsPressed(Key.Z) ? history.Go(-1) : Devices.IsPressed(Key.Y) ? history.Go(1) : null) is { } other)
        {
            (field, isSaved) = (other, false);
            Choose(null);
            Draw();
        }
        else if (Devices.IsPressed(Key.Enter) && line.Count > 1)
            LayLine();
        else if (chosen != null && (Devices.IsPressed(Key.Q) || Devices.IsPressed(Key.E)))
        {
            chosen.Heading += Devices.IsPressed(Key.E) ? TurnStep : -TurnStep;
            Change();
        }
        else if (chosen != null && FieldEye.PlaceUnderMouse() is { } place && ChangeLine(chosen, place))
            Change();
        else if (Devices.IsPressed(Key.J) && FieldEye.PlaceUnderMouse() is { } middle)
            Join(middle);
        else if (Devices.IsPressed(Key.Delete)
            && (panel.Way != DrawnWay.None ? RemoveWay() : chosen != null && field.Segments.Remove(chosen)))
        {
            Choose(null);
            Change();
        }
    }

    /// <summary>
    /// Changes the road under the mouse: adds or removes a point, extends the road, or shortens it. Ways across a custom crossroad can also
    /// get or lose points.
    /// </summary>
    static bool ChangeLine(RoadSegmentCreator road, Vector3 place)
    {
        if (Devices.IsPressed(Key.P))
            return road.AddPoint(place) >= 0;
        if (Devices.IsPressed(Key.O))
            return road.RemovePoint(place, PointReach);
        if (!road.IsDrawn)
            return false;
        if (Devices.IsPressed(Key.L))
            road.ContinuePath(PositionHelper.RoundPositionToTile(place, 1, Tile));
        else if (Devices.IsPressed(Key.X))
            road.CutSegment(place);
        else
            return false;
        return true;
    }

    /// <summary>
    /// Removes the footpaths that have a point near the mouse, or the way across a crossroad. Returns false if there are none.
    /// </summary>
    bool RemoveWay() => FieldEye.PlaceUnderMouse() is { } place && (panel.Way == DrawnWay.OwnPath ? field.RemovePath(place)
        : field.Footpaths.RemoveAll(path => path.Points.Exists(point => Vector3.Distance(point, place) < PointReach)) > 0);

    /// <summary>Creates a crossroad that joins the drawn roads and the free ends of crossroads around a place.</summary>
    void Join(Vector3 middle)
    {
        var free = FieldBuilder.FindUnusedEnds(field).Where(IsNear).ToHashSet();
        if (SegmentShapes.CreateIntersection(field.Segments.FindAll(segment => segment.IsDrawn && SegmentShapes.EndsOf(segment).Any(IsNear)
            || !segment.IsRoad && SegmentShapes.EndsOf(segment).Any(free.Contains)), free.Contains) is { } joined)
            Lay(joined);
        else
            panel.Say([], $"J joins two or more roads that end within {Reach:0} m of the mouse, 6 m or more apart.");

        bool IsNear(Vector3 place) => Vector3.Distance(place, middle) < Reach;
    }

    void LayLine()
    {
        if (panel.Way != DrawnWay.None)
        {
            if (panel.Way == DrawnWay.Footpath)
                field.Footpaths.Add(new Footpath { Points = [.. line] });
            else if (!field.AddPath(line))
            {
                line.Clear();
                panel.Say([], "A way across a crossroad begins at a road of a CustomSegment.");
                return;
            }
            line.Clear();
            Change();
        }
        else
            Lay(panel.Kind == RoadSegmentType.CustomSegment ? SegmentShapes.FromEnds(line)
                : new RoadSegmentCreator { RoadSegmentType = RoadSegmentType.CustomStraightRoad, Points = [.. line] });
    }

    void ReadMouse()
    {
        if (FieldEye.PlaceUnderMouse() is not { } place)
            return;
        var onGrid = PositionHelper.RoundPositionToTile(place, 1, Tile);
        Sketch(place, onGrid);
        if (Devices.IsPressed(MouseButton.Left))
            Press(place, onGrid);
        else if (isDragging && !Devices.IsDown(MouseButton.Left))
        {
            isDragging = false;
            Change();
        }
        else if (isDragging && chosen != null)
            Drag(chosen, onGrid, point >= chosen.FirstOfWays ? place : point >= 0 ? JoinOr(onGrid, place, chosen) : onGrid);
    }

    bool IsDrawing => panel.Way != DrawnWay.None || panel.Kind is RoadSegmentType.CustomStraightRoad or RoadSegmentType.CustomSegment;

    /// <summary>Draws a preview of what the next click places, or nothing if the mouse is elsewhere.</summary>
    void Sketch(Vector3? mouse, Vector3 onGrid)
    {
        if ((mouse, panel.Kind, line.Count) is var now && now == sketched)
            return;
        sketched = now;
        if (mouse is { } place && IsDrawing)
            picture.Sketch([.. line, PointFor(onGrid, place)]);
        else if (mouse == null || panel.Kind is not { } kind)
            picture.Sketch([]);
        else
            picture.Sketch([.. SegmentShapes.EndsOf(new RoadSegmentCreator { RoadSegmentType = kind, Position = onGrid })
                .SelectMany(end => new[] { onGrid, end })]);
    }

    /// <summary>Returns the position of a new point. Roads use the grid and connect to each other; other ways are placed freely.</summary>
    Vector3 PointFor(Vector3 onGrid, Vector3 place) => panel.Way != DrawnWay.None ? place : JoinOr(onGrid, place, null);

    /// <summary>Returns the end of another road near the mouse, or the position on the grid if there is none.</summary>
    Vector3 JoinOr(Vector3 onGrid, Vector3 place, RoadSegmentCreator? own) =>
        field.Segments.Where(segment => segment != own).SelectMany(SegmentShapes.EndsOf)
            .Where(end => Vector3.Distance(end, place) < Snap).OrderBy(end => Vector3.Distance(end, place)).FirstOrDefault(onGrid);

    void Press(Vector3 place, Vector3 onGrid)
    {
        if (IsDrawing)
        {
            var point = PointFor(onGrid, place);
            if (line.Count == 0 || Vector3.Distance(line[^1], point) > 1)
                line.Add(point);
            panel.Say([], $"{line.Count} {(panel.Kind == RoadSegmentType.CustomSegment ? "ends" : "points")}");
        }
        else if (panel.Kind is { } kind)
            Lay(new RoadSegmentCreator { RoadSegmentType = kind, Position = onGrid });
        else
            Grab(place, onGrid);
    }

    /// <summary>Selects a point of the selected road, or otherwise the nearest road.</summary>
    void Grab(Vector3 place, Vector3 onGrid)
    {
        point = chosen == null ? -1 : chosen.Handles.FindIndex(at => Vector3.Distance(at, place) < PointReach);
        if (point < 0)
            Choose(field.Segments.Where(segment => Vector3.Distance(MiddleOf(segment), place) < Reach)
                .MinBy(segment => Vector3.Distance(MiddleOf(segment), place)));
        (isDragging, grip) = (chosen != null, onGrid - (chosen?.Position ?? default));
        Draw();
    }

    void Drag(RoadSegmentCreator segment, Vector3 onGrid, Vector3 end)
    {
        if (point >= 0 && Vector3.Distance(segment.Handles[point], end) > 0.01f)
            segment.MoveHandle(point, end);
        else if (point < 0 && segment.Position != onGrid - grip)
            segment.Position = onGrid - grip;
        else
            return;
        Draw();
    }

    /// <summary>Returns the centre of a road. Custom roads are defined by their points.</summary>
    static Vector3 MiddleOf(RoadSegmentCreator segment) => segment.RoadSegmentType != RoadSegmentType.CustomStraightRoad ? segment.Position
        : segment.PlaceOf(segment.Points.Aggregate(static (a, b) => a + b) / segment.Points.Count);
}
