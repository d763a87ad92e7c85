using CitySim.Core;
using CitySim.Roads.Records;
using CitySim.Traffic;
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
public sealed partial class RoadWorkshop : Behaviour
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
    CarKind[]? models;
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
        cars.Spawn(field, laid, isStart: true);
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

    /// <summary>
    /// Returns the buttons above some settings. Most segments can be turned into custom ones. Rows of parking spaces can have ways of their
    /// own shape, be kept as a preset, and take over the next preset. Test cars have a button that chooses their model.
    /// </summary>
    IEnumerable<(string Name, string Text, Action Pressed)> ButtonsFor(object settings)
    {
        if (settings is RoadSegmentCreator { MayBeConverted: true } crossroad)
            yield return ("ConvertToCustom", "Convert", crossroad.ConvertToCustom);
        if (settings is TrafficSpawnTestInfo car && Models is { Length: > 0 } models)
            yield return ("CarModel", models.ElementAtOrDefault(car.SpawnCarModel)?.Name ?? "None",
                () => car.SpawnCarModel = NextModel(models, car.SpawnCarModel));
        if (settings is not ParkingRow line || chosen is not { } road || road.FindFault() != null)
            yield break;
        yield return ("WaysInAndOut", line.HasPoints ? "By points" : "Usual", () => road.ShapeWays(line));
        if (line.HasPoints)
            yield return ("WaysOfSelectedPlace", "Reset", line.ResetOffsets);
        yield return ("KeepAsPreset", "Keep", () => field.Keep(line));
        if (field.ParkingPresets.Count > 0)
            yield return ("OwnPreset", field.ParkingPresets.Exists(preset => preset.Name == line.Name) ? line.Name : "Choose",
                () => field.TakeNextPreset(line));
    }

    /// <summary>The models of the traffic, loaded when they are needed for the first time.</summary>
    CarKind[]? Models => models ??= AssetStore.Default.LoadNow(CarCatalogue.Path).Get<CarCatalogue>()?.Kinds;

    /// <summary>Returns the number of the next model that drives on roads and has a paint.</summary>
    static int NextModel(CarKind[] models, int model) => Enumerable.Range(model + 1, models.Length)
        .Select(next => next % models.Length).First(next => models[next] is { Bogie: 0, Paints.Length: > 0 });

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
        if (chosen is { HasOwnEnds: true })
        {
            chosen.PlaceNewEnds();
            chosen.LeadNewPaths();
        }
        isSaved &= !history.Note(field);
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
            (field, isSaved) = (RoadGrid.Make(grid), false);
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
