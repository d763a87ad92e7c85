using System.Numerics;
using CitySim.Core;
using CitySim.Workshop;
using Engine.Assets;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Physics;

namespace Veyra.Play.Workshop;

/// An empty field on which whoever builds the city lays roads, and sees cars and people use them. `./play --scene Workshop.prefab` opens it.
public sealed class RoadWorkshop : Behaviour
{
    const float Tile = 5, Reach = 30, TurnStep = 15, Field = 1200;

    readonly FieldHistory history = new();
    readonly List<Vector3> line = [];
    RoadField field = new();
    RoadPicture picture = null!;
    WorkshopPanel panel = null!;
    SceneService? traffic;
    RoadSegmentCreator? chosen;
    Vector3 center, grip;
    Vector2 look = new(55, 0);
    float distance = 140;
    bool isDragging, isSaved = true;

    /// The file below content/Workshop.
    public string Name { get; private set; } = "Field";

    static string Folder => Path.GetFullPath(Path.Combine(ContentFolder.Built, "../../content/Workshop"));

    string File => Path.Combine(Folder, $"{Name}.asset.json");

    public void Open(RoadField other)
    {
        (field, isSaved) = (other, true);
        Choose(null);
        history.Note(field);
        Draw();
    }

    protected override void Start()
    {
        var ground = new SceneObject("Ground", Transform) { Layer = Layers.Find("Grounds") };
        ground.Transform.Position = new Vector3(0, -0.5f, 0);
        ground.Add<MeshRenderer>().Mesh = new Mesh(MeshBuilder.Box(new Vector3(Field, 1, Field), Color32.Rgb(0x7E9A68)), "ground");
        ground.Add<BoxCollider>().Size = new Vector3(Field, 1, Field);
        picture = new RoadPicture(Object);
        panel = new WorkshopPanel();
        panel.Editor.Changed += Change;
        Open(System.IO.File.Exists(File) ? FieldText.Read(System.IO.File.ReadAllText(File)) : field);
    }

    protected override void Update()
    {
        if (!Devices.IsTyping)
            ReadKeys();
        if (traffic == null && !Pointers.IsOverInterface)
            ReadMouse();
        LookAround();
    }

    protected override void OnDestroy()
    {
        panel.Hide();
        traffic?.Stop();
    }

    void ReadKeys()
    {
        var isCommand = Devices.IsDown(Key.LeftControl) || Devices.IsDown(Key.RightControl);
        if (Devices.IsPressed(Key.Space))
            Drive().Forget();
        else if (isCommand && Devices.IsPressed(Key.S))
            Save();
        else if (traffic != null)
            return;
        else if (isCommand && (Devices.IsPressed(Key.Z) ? history.Go(-1) : Devices.IsPressed(Key.Y) ? history.Go(1) : null) is { } other)
        {
            (field, chosen) = (other, null);
            panel.Editor.Show(null);
            Draw();
        }
        else if (Devices.IsPressed(Key.Enter) && line.Count > 1)
            Lay(new RoadSegmentCreator { RoadSegmentType = RoadSegmentType.CustomStraightRoad, Points = [.. line] });
        else if (chosen != null && (Devices.IsPressed(Key.Q) || Devices.IsPressed(Key.E)))
        {
            chosen.Heading += Devices.IsPressed(Key.E) ? TurnStep : -TurnStep;
            Change();
        }
        else if (chosen != null && Devices.IsPressed(Key.Delete))
        {
            field.Segments.Remove(chosen);
            Choose(null);
            Change();
        }
    }

    void ReadMouse()
    {
        if (PlaceUnderMouse() is not { } place)
            return;
        var onGrid = PositionHelper.RoundPositionToTile(place, 1, Tile);
        if (Devices.IsPressed(MouseButton.Left))
            Press(place, onGrid);
        else if (isDragging && !Devices.IsDown(MouseButton.Left))
        {
            isDragging = false;
            Change();
        }
        else if (isDragging && chosen != null && chosen.Position != onGrid - grip)
        {
            chosen.Position = onGrid - grip;
            Draw();
        }
    }

    void Press(Vector3 place, Vector3 onGrid)
    {
        if (panel.Kind == RoadSegmentType.CustomStraightRoad)
        {
            if (line.Count == 0 || Vector3.Distance(line[^1], onGrid) > 1)
                line.Add(onGrid);
            panel.Say([], $"{line.Count} points");
        }
        else if (panel.Kind is { } kind)
            Lay(new RoadSegmentCreator { RoadSegmentType = kind, Position = onGrid });
        else if (field.Segments.Where(segment => Vector3.Distance(MiddleOf(segment), place) < Reach)
            .MinBy(segment => Vector3.Distance(MiddleOf(segment), place)) is var near)
        {
            Choose(near);
            (isDragging, grip) = (near != null, onGrid - (near?.Position ?? default));
            Draw();
        }
    }

    /// A road of one's own lies where its points are.
    static Vector3 MiddleOf(RoadSegmentCreator segment) => segment.RoadSegmentType != RoadSegmentType.CustomStraightRoad ? segment.Position
        : segment.Position + segment.Points.Aggregate(static (a, b) => a + b) / segment.Points.Count;

    void Lay(RoadSegmentCreator segment)
    {
        line.Clear();
        field.Segments.Add(segment);
        Choose(segment);
        panel.Choose(null);
        Change();
    }

    void Choose(RoadSegmentCreator? segment)
    {
        chosen = segment;
        panel.Editor.Show(segment);
    }

    void Change()
    {
        isSaved = false;
        history.Note(field);
        Draw();
    }

    void Draw()
    {
        var (network, faults) = FieldBuilder.Build(field);
        picture.Show(network, faults, chosen == null ? null : MiddleOf(chosen));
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

    /// Cars and people come, and go with the next press.
    async Task Drive()
    {
        if (traffic is { } driving)
        {
            traffic = null;
            driving.Stop();
            Draw();
            return;
        }
        traffic = Object.GetOrAdd<SceneService>();
        panel.Say([], "Space: back to work");
        await traffic.Show(FieldBuilder.Build(field).Network);
    }

    Vector3? PlaceUnderMouse()
    {
        if (Camera.Main?.ScreenToRay(Devices.MousePosition) is not { } ray || ray.Direction.Y > -0.01f)
            return null;
        return ray.Origin - ray.Direction * (ray.Origin.Y / ray.Direction.Y);
    }

    void LookAround()
    {
        if (Camera.Main?.Transform is not { } eye)
            return;
        if (Devices.IsDown(MouseButton.Right))
            look = new Vector2(Math.Clamp(look.X + Devices.MouseMovement.Y * 0.2f, 10, 89), look.Y + Devices.MouseMovement.X * 0.2f);
        if (!Pointers.IsOverInterface)
            distance = Math.Clamp(distance * MathF.Pow(0.9f, Devices.Wheel.Y), 8, 600);
        var turn = Angles.ToRotation(new Vector3(0, look.Y, 0));
        var way = Devices.IsTyping || Devices.IsDown(Key.LeftControl) ? Vector3.Zero
            : new Vector3(Axis(Key.D, Key.A), 0, Axis(Key.W, Key.S));
        center += Vector3.Transform(way, turn) * (distance * Time.UnscaledDelta);
        var rotation = Angles.ToRotation(new Vector3(look.X, look.Y, 0));
        eye.Rotation = rotation;
        eye.Position = center - Vector3.Transform(Vector3.UnitZ, rotation) * distance;

        static float Axis(Key more, Key less) => (Devices.IsDown(more) ? 1 : 0) - (Devices.IsDown(less) ? 1 : 0);
    }
}
