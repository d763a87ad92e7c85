using CitySim.Core;
using CitySim.Roads.Records;
using CitySim.Workshop;
using CitySim.Workshop.Grounds;
using Engine.Assets;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Physics;
using Veyra.Play.Workshop.Grounds;

namespace Veyra.Play.Workshop;

/// <summary>
/// An editor for roads on an empty field, where they can be tested on foot and by car with traffic and pedestrians. It also opens the other
/// test grounds. Started by <c>./play --scene Workshop.prefab</c>.
/// </summary>
public sealed class RoadWorkshop : Behaviour
{
    const float Tile = 5, Reach = 30, TurnStep = 15, Field = 1200;

    /// <summary>Maximum distance in metres between the mouse and a point of a road that can be dragged.</summary>
    const float PointReach = 4;

    /// <summary>Maximum distance in metres at which a road is connected to the end of another.</summary>
    const float Snap = 8;

    readonly FieldHistory history = new();
    readonly List<Vector3> line = [];
    readonly FieldEye eye = new();
    RoadField field = new();
    RoadPicture picture = null!;
    WorkshopPanel panel = null!;
    GroundMenu menu = null!;
    RatePanel rates = null!;
    SceneObject ground = null!;
    SceneService? traffic;
    TrafficRoadDebugger? cars;
    RoadNetwork? laid;
    FieldPlayer? player;
    TestGround? opened;
    RoadSegmentCreator? chosen;
    Vector3 grip;
    (Vector3?, RoadSegmentType?, int) sketched;
    int point = -1;
    bool isDragging, isSaved = true;

    /// <summary>Name of the open field, and of its file in content/Workshop.</summary>
    public string Name { get; private set; } = "Field";

    static string Folder => Path.GetFullPath(Path.Combine(ContentFolder.Built, "../../content/Workshop"));

    string File => Path.Combine(Folder, $"{Name}.asset.json");

    bool IsWorking => traffic == null && opened == null && !menu.IsShown && !panel.IsAsking;

    public void Open(RoadField other)
    {
        (field, isSaved) = (other, true);
        Choose(null);
        history.Note(field);
        Draw();
    }

    internal FieldPlayer? Player => player;

    internal GroundMenu Menu => menu;

    /// <summary>Starts the simulation with traffic, pedestrians and a player, or stops it if it is running.</summary>
    public async Task Drive()
    {
        if (traffic is { } driving)
        {
            (traffic, cars, laid) = (null, null, null);
            player.Alive()?.Object.Destroy();
            player = null;
            driving.Stop();
            panel.ShowTools(true, WorkshopPanel.Working);
            Draw();
            return;
        }
        traffic = Object.GetOrAdd<SceneService>();
        panel.ShowTools(false, WorkshopPanel.Driving);
        panel.Say([], "They are coming");
        var network = FieldBuilder.Build(field).Network;
        // The error markers are hidden while driving.
        picture.Show(network, [], []);
        await traffic.Show(network);
        if (traffic == null || DefaultWorldUtils.DefaultWorld is not { } world)
            return;
        player = new SceneObject("Builder", Transform).Add<FieldPlayer>();
        player.Enter(world, network.PedestrianNodes.Select(static node => node.Position)
            .OrderBy(place => Vector3.Distance(place, eye.Center)).FirstOrDefault(eye.Center));
        (cars, laid) = (world.System<TrafficRoadDebugger>(), network);
        cars.Spawn(field, laid);
        panel.Say([], "");
    }

    protected override void Start()
    {
        ground = new SceneObject("Ground", Transform) { Layer = Layers.Find("Grounds") };
        ground.Transform.Position = new Vector3(0, -0.5f, 0);
        ground.Add<MeshRenderer>().Mesh = new Mesh(MeshBuilder.Box(new Vector3(Field, 1, Field), Color32.Rgb(0x7E9A68)), "ground");
        ground.Add<BoxCollider>().Size = new Vector3(Field, 1, Field);
        picture = new RoadPicture(Object);
        (panel, menu, rates) = (new WorkshopPanel(ButtonsFor), new GroundMenu(), new RatePanel());
        panel.Editor.Changed += Change;
        panel.GroundsWanted += () => menu.Show(!menu.IsShown);
        panel.Left += Leave;
        menu.Opened += OpenGround;
        (EscapeKey.TakeBack, EscapeKey.MayLeave) = (TakeBack, MayLeave);
        Open(System.IO.File.Exists(File) ? FieldText.Read(System.IO.File.ReadAllText(File)) : field);
    }

    protected override void Update()
    {
        if (IsWorking && !Devices.IsTyping)
            ReadKeys();
        if (IsWorking && !Pointers.IsOverInterface)
            ReadMouse();
        else
            Sketch(null, default);
        if (cars != null && laid != null && Devices.IsPressed(Key.T))
            cars.Spawn(field, laid);
        else if (Devices.IsPressed(Key.R))
            cars?.Clear();
        if (player == null && opened is not { HasOwnView: true })
            eye.Update();
        if (opened is not { IsReady: true })
            return;
        eye.Center = opened.Followed ?? eye.Center;
        panel.Say([], opened.Words);
        rates.Update();
    }

    protected override void OnDestroy()
    {
        panel.Hide();
        menu.Show(false);
        rates.Show(false);
        traffic?.Stop();
        (EscapeKey.TakeBack, EscapeKey.MayLeave) = (null, null);
    }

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

    /// <summary>Creates a crossroad that joins the drawn roads which end around a place.</summary>
    void Join(Vector3 middle)
    {
        if (SegmentShapes.CreateIntersection(field.Segments.FindAll(road => road.IsDrawn
            && SegmentShapes.EndsOf(road).Any(end => Vector3.Distance(end, middle) < Reach))) is { } joined)
            Lay(joined);
        else
            panel.Say([], $"J joins two or more drawn roads that end within {Reach:0} m of the mouse, 6 m or more apart.");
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
            Drag(chosen, onGrid, point >= 0 ? JoinOr(onGrid, place, chosen) : onGrid);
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

    /// <summary>
    /// Returns the buttons above some settings. Crossroads can be turned into custom ones. Rows of parking spaces can have ways of their
    /// own shape; those beside a road can be kept as a preset, and take over the next preset.
    /// </summary>
    IEnumerable<(string Name, string Text, Action Pressed)> ButtonsFor(object settings)
    {
        if (settings is RoadSegmentCreator { IsRoad: false, HasOwnEnds: false } crossroad)
            yield return ("ConvertToCustom", "Convert", crossroad.ConvertToCustom);
        if (chosen is { } segment && segment.FindFault() == null && settings is ParkingLineData row)
            yield return ("WaysInAndOut", row.EnterPath.Count > 0 ? "By points" : "Straight", () => segment.ShapeWays(row));
        if (settings is not ParkingLineSettings line || chosen is not { } road || road.FindFault() != null)
            yield break;
        yield return ("WaysInAndOut", line.EnterPath.Count > 0 ? "By points" : "Usual", () => road.ShapeWays(line));
        yield return ("KeepAsPreset", "Keep", () => field.Keep(line));
        if (field.ParkingPresets.Count > 0)
            yield return ("OwnPreset", field.ParkingPresets.Exists(preset => preset.Name == line.Name) ? line.Name : "Choose",
                () => field.TakeNextPreset(line));
    }

    /// <summary>Places a road on the field.</summary>
    void Lay(RoadSegmentCreator segment)
    {
        field.Segments.Add(segment);
        Choose(segment);
        Change();
    }

    void Choose(RoadSegmentCreator? segment)
    {
        line.Clear();
        chosen = segment;
        // The settings are hidden while roads are placed, because they would cover the field.
        panel.Editor.Show(panel.Kind == null && panel.Way == DrawnWay.None ? segment : null);
    }

    void Change()
    {
        isSaved = false;
        if (chosen is { HasOwnEnds: true })
            chosen.PlaceNewEnds();
        history.Note(field);
        Draw();
    }

    void Draw()
    {
        var (network, faults) = FieldBuilder.Build(field);
        picture.Show(network, faults, chosen == null ? [] : chosen.Handles is { Count: > 0 } handles ? handles : [chosen.Position]);
        panel.Say(faults, $"{field.Segments.Count} pieces{(isSaved ? "" : ", not saved")}");
    }

    void Save()
    {
        Directory.CreateDirectory(Folder);
        System.IO.File.WriteAllText(File + ".new", FieldText.Write(field));
        System.IO.File.Move(File + ".new", File, overwrite: true);
        isSaved = true;
        Draw();
    }

    /// <summary>Opens a test ground. The grid of roads replaces the current field, which can be undone.</summary>
    internal void OpenGround(GroundKind kind, object settings)
    {
        menu.Show(false);
        if (settings is RoadGridSettings grid)
        {
            field = RoadGrid.Make(grid);
            Choose(null);
            Change();
            return;
        }
        opened = (TestGround)new SceneObject(kind.Name, Transform).Add(kind.Ground!);
        opened.Settings = settings;
        (eye.Center, eye.Distance) = opened.FirstView;
        picture.IsShown = false;
        ground.IsActive = !opened.HasOwnLand;
        panel.ShowTools(false, "Esc: back to work");
        panel.Say([], opened.Words);
        rates.Reset();
        rates.Show(true);
    }

    void CloseGround()
    {
        opened.Alive()?.Object.Destroy();
        opened = null;
        picture.IsShown = ground.IsActive = true;
        rates.Show(false);
        panel.ShowTools(true, WorkshopPanel.Working);
        Draw();
    }

    /// <summary>Handles Escape. Each press goes back one step.</summary>
    internal bool TakeBack()
    {
        if (panel.IsAsking)
            panel.IsAsking = false;
        else if (opened != null)
            CloseGround();
        else if (traffic != null)
            Drive().Forget();
        else if (menu.IsShown)
            menu.Show(false);
        else if (panel.Kind != null || panel.Way != DrawnWay.None || chosen != null)
        {
            panel.Choose(null);
            Choose(null);
            Draw();
        }
        else
            return false;
        return true;
    }

    /// <summary>Asks before unsaved changes are lost. If the window is closed a second time, they are discarded.</summary>
    bool MayLeave() => isSaved || panel.IsAsking || !(panel.IsAsking = true);

    void Leave(bool saves)
    {
        if (saves)
            Save();
        GameLoop.Current.Quit();
    }
}
