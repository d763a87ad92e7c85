using CitySim.Workshop;
using Engine.Assets;
using Engine.Input;
using Engine.Interface;
using PicturesTests.Walking;
using Veyra.Play.Workshop;
using Xunit;

namespace PicturesTests;

/// <summary>
/// A new user lays out a small town in the workshop: crossroads, a ring, a road between two ends with its preview, the settings of that
/// road, which gets a row of parking places, and a footpath.
/// </summary>
public class RoadsByHand : PictureTest
{
    RoadWorkshop workshop = null!;

    protected override void Build()
    {
        AssetStore.Open("Content", new ContentFolder(BuildContent()));
        AssetStore.Default.LoadNow("Layers.asset").Get<LayerTable>()?.Define();
        workshop = AssetStore.Default.LoadNow("Workshop.prefab").Get<Template>()!.Instantiate().Get<RoadWorkshop>()!;
        // A field that somebody has saved would be in the picture.
        Stage.Step();
        workshop.Open(new RoadField());
        // The workshop has a camera of its own.
        Camera.Object.Destroy();
        Stage.Step();
    }

    protected override Picture Take()
    {
        Devices.Feed(new InputEvent(InputKind.Wheel) { Position = new Vector2(640, 360), Amount = new Vector2(0, -4) });
        Stage.Step();
        Choose("DefaultCrossRoad");
        Click(new(-80, 0, -60), new(20, 0, -60), new(20, 0, 50));
        Choose("Roundabout");
        Click(new Vector3(-80, 0, 50));
        Choose("CustomStraightRoad");
        // Clicks near the ends of two roads connect to them.
        Click(new(35, 0, -62), new(90, 0, -60), new(90, 0, 50));
        Point(new Vector3(36, 0, 48));
        Stage.Step();
        var sketch = Graphics.Read();
        Click(new Vector3(36, 0, 48));
        Press(Key.Enter);
        Assert.True(workshop.TakeBack());
        Click(new Vector3(72, 0, 0));
        Add("Parking lines");
        // The new road's row of parking places gets a name and is kept.
        Row("Name", 1).Walk().OfType<TextField>().First().Value = "Market";
        Stage.Step();
        Choose("Keep");
        Stage.Step();
        var settings = Graphics.Read();
        // Adds a point to the same road at the mouse, drags it aside, and leads a footpath across the square.
        Point(new Vector3(90, 0, -10));
        Press(Key.P);
        Drag(new Vector3(90, 0, -10), new Vector3(70, 0, -10));
        workshop.TakeBack();
        Choose("Footpath");
        Click(new(-70, 0, -49), new(-40, 0, 0), new(10, 0, 41));
        Press(Key.Enter);
        var town = Graphics.Read();
        workshop.TakeBack();
        return Sheet.Of([sketch, settings, town, TakeCarPark(), TakeLights()], 1);
    }

    /// <summary>
    /// A crossroad becomes a custom one and gets a way for cars from the near road to the far one, drawn by hand, and a car park, which is
    /// dragged to its place.
    /// </summary>
    Picture TakeCarPark()
    {
        workshop.Open(new RoadField { Segments = [new() { CrossroadWidth = 30, Corners = CornerType.Disabled }] });
        Devices.Feed(new InputEvent(InputKind.Wheel) { Position = new Vector2(640, 360), Amount = new Vector2(0, 6) });
        Stage.Step();
        Click(Vector3.Zero);
        Choose("Convert");
        Choose("OwnPath");
        Click(new(2, 0, -30), new(8, 0, -6), new(8, 0, 6), new(2, 0, 30));
        Press(Key.Enter);
        Assert.True(workshop.TakeBack());
        Click(Vector3.Zero);
        Add("Line datas");
        Drag(Vector3.Zero, new(-15, 0, 15));
        Choose("Usual");
        // The ways of the third place are dragged on their own.
        Row("Selected place").Walk().OfType<TextField>().First().Value = "3";
        ScrollTo("Selected place");
        return Graphics.Read();
    }

    /// <summary>
    /// One road of a crossroad loses its pavements, and the lights of another one get lamps for all directions. Then a lane loses its way
    /// across, which must be named, although four roads end.
    /// </summary>
    Picture TakeLights()
    {
        workshop.Open(new RoadField { Segments = [new() { LaneCount = 2, CrossroadWidth = 16, Heading = 180 }] });
        Devices.Feed(new InputEvent(InputKind.Wheel) { Position = new Vector2(640, 360), Amount = new Vector2(0, 12) });
        Stage.Step();
        Click(Vector3.Zero);
        Add("Light object datas");
        Choose("As usual");
        Choose("OneWay", 1);
        Choose("TwoWay");
        Add("Custom pedestrian nodes data");
        Row("1").Walk().OfType<Button>().First().Send(new ClickEvent());
        ScrollTo("Flip angle offsets");
        var picture = Graphics.Read();
        Choose("Convert");
        Add("Paths");
        Assert.Contains(Roots.Shown.SelectMany(static root => root.Walk()).OfType<Label>(),
            static label => label.Text.Contains("A lane has no way across", StringComparison.Ordinal));
        return picture;
    }

    static void ScrollTo(string name)
    {
        Stage.Step();
        var row = Row(name);
        Roots.Shown.SelectMany(static root => root.Walk()).OfType<ScrollView>().First(list => list.Walk().Contains(row)).ScrollTo(row);
        Stage.Step();
    }

    static void Add(string list)
    {
        Row(list).Walk().OfType<Button>().Last().Send(new ClickEvent());
        Stage.Step();
    }

    /// <summary>Presses a button. Several can have the same text.</summary>
    static void Choose(string tool, int number = 0)
    {
        Roots.Shown.SelectMany(static root => root.Walk()).OfType<Button>().Where(button => button.Text == tool).ElementAt(number)
            .Send(new ClickEvent());
        Stage.Step();
    }

    /// <summary>Returns the row of a setting. Several objects in the settings can have one of the same name.</summary>
    static Element Row(string name, int number = 0) => Roots.Shown.SelectMany(static root => root.Walk()).OfType<Label>()
        .Where(label => label.Text == name).ElementAt(number).Parent!;

    static void Click(params ReadOnlySpan<Vector3> places)
    {
        foreach (var place in places)
        {
            var pixel = Point(place);
            Devices.Feed(new InputEvent(InputKind.PointerDown, (int)MouseButton.Left) { Position = pixel });
            Stage.Step();
            Devices.Feed(new InputEvent(InputKind.PointerUp, (int)MouseButton.Left) { Position = pixel });
            Stage.Step();
        }
    }

    static void Drag(Vector3 from, Vector3 to)
    {
        Devices.Feed(new InputEvent(InputKind.PointerDown, (int)MouseButton.Left) { Position = Point(from) });
        Stage.Step();
        var there = Point(to);
        Stage.Step();
        Devices.Feed(new InputEvent(InputKind.PointerUp, (int)MouseButton.Left) { Position = there });
        Stage.Step();
    }

    static Vector2 Point(Vector3 place)
    {
        var seen = Camera.Main!.WorldToScreen(place);
        var pixel = new Vector2(seen.X, Graphics.ScreenSize.Y - seen.Y);
        Devices.Feed(new InputEvent(InputKind.PointerMove) { Position = pixel });
        return pixel;
    }

    static void Press(Key key)
    {
        foreach (var kind in new[] { InputKind.KeyDown, InputKind.KeyUp })
        {
            Devices.Feed(new InputEvent(kind, (int)key));
            Stage.Step();
        }
    }
}
