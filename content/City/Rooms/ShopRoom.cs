using System.Text.Json;

namespace City.Rooms;

/// <summary>
/// A room behind the front of a shop, which players enter from the street. Its origin is the middle of the front on the ground. Players
/// enter along -z, through the door on the side of positive x; the window is beside it.
/// </summary>
abstract class ShopRoom(float width = ShopRoom.Opening, float depth = 7)
{
    /// <summary>Height of the room in metres; the ceiling is above door and window.</summary>
    internal const float Height = 3;

    /// <summary>Thickness of the front in metres.</summary>
    internal const float Front = 0.45f;

    /// <summary>Width in metres of door and window together.</summary>
    protected const float Opening = 5.9f;

    /// <summary>Depth in metres of the display windows beside the door, which only wide rooms have.</summary>
    protected const float Beside = 0.86f;

    /// <summary>Height of the floor in metres.</summary>
    internal const float Floor = 0.012f;

    internal float Width => width;

    internal float Depth => depth;

    protected float Left => width / 2;

    protected float Right => -width / 2;

    protected float Back => -Front - depth;

    /// <summary>Colour of the frames of door and windows.</summary>
    internal const int Frame = 0x2F4A4E;

    const string Panes = "City/Rooms/Panes.mesh", PaneLook = "City/Rooms/Pane.mat";

    /// <summary>Distance in metres up to which the room is drawn in full.</summary>
    const float NearUntil = 16;

    /// <summary>Distance in metres up to which the room is drawn without small things.</summary>
    const float MiddleUntil = 52;

    /// <summary>
    /// Distance in metres up to which the room is drawn as a flat picture in the window. From a slightly shorter distance on, the house has
    /// a closed front, so that no hole is visible.
    /// </summary>
    const float Until = 123;

    static readonly Dictionary<string, ShopRoom> all = new()
    {
        ["CLOTHES"] = new Outfitters(), ["HAIR"] = new Salon(), ["FURNITURE"] = new HomeStore(),
        ["MARKET"] = new Market(), ["GUNS"] = new GunShop(), ["CARS"] = new Showroom(), ["CLUB"] = new Club(),
    };

    readonly List<Solid> solids = [];
    bool isNear;

    protected Shaper S { get; private set; } = new();

    /// <summary>Returns true for rooms as wide as their house. Their door is a thing that players open.</summary>
    internal static bool IsWide(Vector2 room) => room.X > Opening;

    /// <summary>Returns the room behind a shop with this sign; null if players can't enter it.</summary>
    internal static ShopRoom? Behind(string sign) => all.GetValueOrDefault(sign);

    internal static IEnumerable<Model> Models(CityPlan plan) => plan.Houses.Where(static house => house.Design.HasRoom)
        .GroupBy(static house => house.Sign).Select(static shops =>
        {
            var room = all[shops.Key];
            return new Model($"Room {shops.Key}", [(room.MakeRoom(Detail.Near), NearUntil), (room.MakeRoom(Detail.Middle), MiddleUntil),
                    (MakeAfar(shops.Key), Until)],
                [.. shops.Select(static house => new Placement(PlaceIn(house), house.Turn))],
                HasShadow: false, Effect: Template(shops.Key), EffectLevels: 2,
                Solids: [.. room.solids]);
        });

    /// <summary>Adds the objects in the rooms that are more than a mesh.</summary>
    internal static void AddObjects(IOutput output)
    {
        output.AddMesh(Panes, MakePanes());
        output.AddText(PaneLook,
            """{ "shader": "Standard", "keywords": ["PANE"], "blend": "Alpha", "colors": { "_BaseColor": "#FFFFFF48" } }""",
            Engine.Assets.MaterialFile.Kind);
        foreach (var (sign, room) in all)
        {
            room.AddMeshes(output);
            output.AddText(Template(sign),
                JsonSerializer.Serialize(new { name = $"Room {sign}", children = (object[])[.. room.Always, .. room.Furnish()] }),
                "template");
        }
    }

    /// <summary>Returns the shops of all rooms for the server, with the place at which customers are served.</summary>
    internal static IEnumerable<(int Shop, Vector3 Place)> Shops(CityPlan plan) => plan.Houses.Where(static house => house.Design.HasRoom)
        .SelectMany(static house => all[house.Sign].ShopIds.Select(shop => (shop, PlaceIn(house)
            + Vector3.Transform(all[house.Sign].Service, Matrix4x4.CreateRotationY(house.Turn * Angles.ToRadians)))));

    /// <summary>Returns the things of a room that belong to the server, relative to the room.</summary>
    internal static IEnumerable<(string Kind, Vector3 Place, float Turn)> StandsIn(string sign) => all[sign].Stands;

    protected virtual IEnumerable<(string Kind, Vector3 Place, float Turn)> Stands => [];

    /// <summary>Rows of the table Shop that belong to this room.</summary>
    protected abstract int[] ShopIds { get; }

    /// <summary>Colours of the room's light, where they differ from those of other shops.</summary>
    protected virtual (string, object)[] Mood => [];

    /// <summary>Place of the person who works here, usually behind the counter; null in rooms where nobody works.</summary>
    internal virtual Vector3? Keeper => null;

    /// <summary>Place of a customer at the counter.</summary>
    protected virtual Vector3 Service => new(0.1f, 0, -4.1f);

    static string Template(string sign) => $"City/Rooms/{sign}.prefab";

    static MeshData MakeAfar(string sign)
    {
        var shaper = new Shaper();
        ShopDisplay.DrawAfar(shaper, sign, -1.5f);
        return shaper.ToMesh();
    }

    /// <summary>Returns the solids of a house's body around its room, in the space of the house.</summary>
    internal static IEnumerable<Solid> WallsOf(HouseDesign design)
    {
        const float pillar = 0.21f, cell = 3, beside = 0.42f, pane = 0.2f;
        var (half, depth, middle, inner, back) =
            (design.Width / 2, design.Style.Depth, design.RoomAside, design.Room.X / 2, -Front - design.Room.Y);
        yield return Between(-half, half, Height, design.Height, -depth, 0);
        yield return Between(-half, half, 0, Height, -depth, back);
        yield return Between(middle + inner, half, 0, Height, back, 0);
        yield return Between(-half, middle - inner, 0, Height, back, 0);
        if (IsWide(design.Room))
        {
            yield return Between(middle + Opening / 2, middle + inner, 0, Height, -Beside, 0);
            yield return Between(middle - inner, middle - Opening / 2, 0, Height, -Beside, 0);
        }
        yield return Between(middle - Opening / 2, middle + Opening / 2, ShopFront.WindowTop, Height, -Front, 0);
        yield return Between(middle - cell, middle + pillar + beside, 0, ShopFront.WindowTop, -pane, 0);
        yield return Between(middle + cell - pillar - beside, middle + cell, 0, ShopFront.WindowTop, -pane, 0);

        static Solid Between(float left, float right, float low, float high, float back, float front) =>
            new(new Vector3(left + right, low + high, back + front) / 2, new Vector3(right - left, high - low, front - back));
    }

    /// <summary>Makes the glass of the front: the window, and the panes beside the door.</summary>
    static MeshData MakePanes()
    {
        const float z = -0.16f, bar = 0.07f, top = ShopFront.WindowTop - bar;
        var shaper = new Shaper().With(0xBFD6D8, SurfaceKind.Glass);
        Pane(-2.79f + bar, ShopFront.Plinth + bar, -0.21f - bar, top);
        Pane(0.21f + bar, 0, 0.63f, top);
        Pane(2.37f, 0, 2.79f - bar, top);
        return shaper.ToMesh();

        void Pane(float left, float low, float right, float high) => shaper.Sheet(new Vector3(right, low, z), new Vector3(right, high, z),
            new Vector3(left, high, z), new Vector3(left, low, z));
    }

    /// <summary>Returns the place of a room's origin in the city.</summary>
    internal static Vector3 PlaceIn(House house)
    {
        var place = house.Place + new Vector2(house.Facing.Y, -house.Facing.X) * house.Design.RoomAside;
        return new Vector3(place.X, Furnishing.KerbHeight, place.Y);
    }

    /// <summary>Returns the middle of a house's room in the city.</summary>
    internal static Vector3 MiddleIn(House house)
    {
        var room = all[house.Sign];
        return PlaceIn(house) + Vector3.Transform(new Vector3(0, Height / 2, room.Back + room.Depth / 2),
            Matrix4x4.CreateRotationY(house.Turn * Angles.ToRadians));
    }

    object[] Always =>
    [
        new
        {
            name = "Light", position = Numbers(new Vector3(0, Height / 2, Back + Depth / 2)),
            components = new[]
            {
                Component("RoomLight", [("Size", Numbers(new Vector3(Width, Height, Depth))), .. Mood]),
                Component("SoundRoom", ("Size", Numbers(new Vector3(Width, Height, Depth))), ("EchoSeconds", 0.35f), ("Echo", 0.2f)),
            },
        },
        new
        {
            name = "Panes", components = new[]
                { Component("MeshRenderer", ("Mesh", Panes), ("Material", PaneLook), ("Shadows", "None")) },
        },
        new { name = "Door", position = Numbers(new Vector3(1.5f, 1.1f, -Front / 2)),
            components = new[] { Component("SoundDoor", ("Openness", 0.35f)) } },
        // A collider at the height of bumpers and wheels keeps vehicles out.
        new { name = "Threshold", layer = "Thresholds", position = Numbers(new Vector3(1.5f, 0.4f, -0.1f)),
            components = new[] { Component("BoxCollider", ("Size", Numbers(new Vector3(1.9f, 0.4f, 0.1f)))) } },
    ];

    protected internal static Dictionary<string, object> Component(string type, params (string Name, object Value)[] values)
    {
        var component = new Dictionary<string, object> { ["$type"] = type };
        foreach (var (name, value) in values)
            component[name] = value;
        return component;
    }

    protected internal static float[] Numbers(Vector3 vector) => [vector.X, vector.Y, vector.Z];

    protected internal static object Put(string name, Vector3 place, float turn, params object[] components) =>
        new { name, position = Numbers(place), angles = new[] { 0, turn, 0 }, components };

    /// <summary>
    /// Returns a trigger box in which players are offered a service. They stand at "Player" for it, and the camera at "Camera".
    /// </summary>
    protected internal static object Serve(string type, Vector3 middle, Vector3 size, float turn,
        params (string Name, object Value)[] values) =>
        Put("Service",
        middle, 0, Component("BoxCollider", ("Size", Numbers(size)), ("IsTrigger", true)),
        Component(type, [("PlayerTarget", "Player"), ("CameraTarget", "Camera"),
            ("CameraRotaMin", -turn), ("CameraRotaMax", turn), .. values]));

    /// <summary>
    /// Returns a trigger around a counter that offers to buy and to sell. In a narrow room it is as wide as the room, so that nobody can
    /// walk past it. <paramref name="place"/> is the place of a customer before the counter.
    /// </summary>
    protected static object ServeAt(int shop, Vector3 place, string buy, string sell, float width = 3.4f) =>
        Put("Counter", place + new Vector3(0, 1, -0.5f), 0,
        Component("BoxCollider", ("Size", Numbers(new Vector3(width, 2, 2.9f))), ("IsTrigger", true)),
        Component("ShopTrigger", ("ShopId", shop), ("InteractTip", buy), ("InteractTip2", sell)));

    /// <summary>Returns a camera that looks at a place.</summary>
    protected internal static object Film(Vector3 from, Vector3 at, string name = "Camera")
    {
        var way = at - from;
        var (turn, tilt) = (MathF.Atan2(way.X, way.Z), -MathF.Atan2(way.Y, new Vector2(way.X, way.Z).Length()));
        return new { name, position = Numbers(from), angles = new[] { tilt * Angles.ToDegrees, turn * Angles.ToDegrees, 0 } };
    }

    MeshData MakeRoom(Detail detail)
    {
        solids.Clear();
        return Make(detail, Draw);
    }

    protected MeshData Make(Detail detail, Action draw)
    {
        S = new Shaper { Roundness = detail == Detail.Near ? 1 : 0.5f };
        isNear = detail == Detail.Near;
        draw();
        return isNear ? Occlusion.Bake(S.ToMesh(), reach: 0.7f) : S.ToMesh();
    }

    protected abstract void Draw();

    /// <summary>Adds assets that only this room needs, such as the mesh of a turning chair.</summary>
    protected virtual void AddMeshes(IOutput output) { }

    /// <summary>Returns the objects of the room's template.</summary>
    protected abstract IEnumerable<object> Furnish();

    /// <summary>True while the finest level of detail is drawn, with small things.</summary>
    protected bool IsNear => isNear;

    protected float Round(float radius) => isNear ? radius : 0;

    /// <summary>Adds a collider.</summary>
    protected void Block(Vector3 center, Vector3 size) => solids.Add(new Solid(center, size));

    /// <summary>Draws a surface in pieces, because light is computed for each vertex.</summary>
    protected void Surface(Vector3 corner, Vector3 along, Vector3 up, int columns, int rows, Func<int, int, int> color)
    {
        if (!isNear)
            (columns, rows) = ((columns + 1) / 2, (rows + 1) / 2);
        var (right, high) = (along / columns, up / rows);
        for (var column = 0; column < columns; column++)
            for (var row = 0; row < rows; row++)
            {
                var at = corner + right * column + high * row;
                S.With(color(column, row)).Quad(at, at + high, at + high + right, at + right);
            }
    }

    /// <summary>Draws four walls and a ceiling in even colours. Walls are darker up to a rail.</summary>
    protected void DrawWalls(int side, int lower, int back, int ceiling)
    {
        const float rail = 0.95f, half = Opening / 2;
        var isWide = width > Opening;
        var front = isWide ? -Beside : -Front;
        var (along, across) = (new Vector3(0, 0, Back - front), new Vector3(width, 0, 0));
        Wall(new Vector3(Left, 0, front), along, side);
        Wall(new Vector3(Right, 0, Back), -along, side);
        Wall(new Vector3(Left, 0, Back), -across, back);
        if (isWide)
        {
            Wall(new Vector3(Right, 0, front), across with { X = Left - half }, side);
            Wall(new Vector3(half, 0, front), across with { X = Left - half }, side);
            foreach (var (x, from, to) in new[] { (half, -Front, front), (-half, front, -Front) })
                Surface(new Vector3(x, 0, from), new Vector3(0, 0, to - from), new Vector3(0, Height, 0), 1, 3, (_, _) => side);
        }
        Surface(new Vector3(Right, Height, Back), new Vector3(0, 0, depth), across, (int)(width / 0.85f), (int)depth - 1,
            (_, _) => ceiling);
        // The inner side of the front: above, and between door and window.
        var above = new Vector3(-half, ShopFront.WindowTop, -Front);
        Surface(above, new Vector3(Opening, 0, 0), new Vector3(0, Height - ShopFront.WindowTop, 0), 6, 1, (_, _) => side);
        foreach (var (from, to) in new[] { (-half, -2.79f), (-0.21f, 0.21f), (2.79f, half) })
            Surface(new Vector3(from, 0, -Front), new Vector3(to - from, 0, 0), new Vector3(0, ShopFront.WindowTop, 0), 1, 4,
                (_, _) => side);
        Surface(new Vector3(-2.79f, 0, -Front), new Vector3(2.58f, 0, 0), new Vector3(0, ShopFront.Plinth, 0), 4, 1, (_, _) => lower);

        void Wall(Vector3 corner, Vector3 along, int upper)
        {
            var columns = (int)(along.Length() / 0.8f);
            Surface(corner, along, new Vector3(0, rail, 0), columns, 1, (_, _) => upper == back ? back : lower);
            Surface(corner + new Vector3(0, rail, 0), along, new Vector3(0, Height - rail, 0), columns, 3, (_, _) => upper);
            if (!isNear)
                return;
            var inward = Vector3.Normalize(Vector3.Cross(new Vector3(0, 1, 0), along)) * 0.015f;
            var middle = corner + along / 2 + inward;
            var size = Vector3.Abs(along) + new Vector3(along.X == 0 ? 0.03f : 0, 0, along.Z == 0 ? 0.03f : 0);
            S.With(Paints.Trim).Box(middle + new Vector3(0, 0.06f, 0), size with { Y = 0.12f }, 0.008f);
            if (upper != back)
                S.Box(middle + new Vector3(0, rail, 0), size with { Y = 0.05f }, 0.008f);
        }
    }

    /// <summary>Draws a round lamp that hangs from the ceiling.</summary>
    protected void DrawPendant(Vector3 place, int shade, float size)
    {
        if (isNear)
            S.With(Paints.Metal).Tube(4, 0.008f, 0.008f, place + new Vector3(0, size * 0.5f, 0), place with { Y = Height });
        S.With(shade).Lathe(place, 18, (size, 0), (size * 0.94f, size * 0.3f), (size * 0.5f, size * 0.62f), (0.03f, size * 0.75f));
        S.With(Paints.LampLight, SurfaceKind.Lamp)
            .Lathe(place, 14, (0, -size * 0.12f), (size * 0.5f, -size * 0.05f), (size * 0.9f, size * 0.06f));
    }

    protected void DrawPlant(Vector3 place, float size)
    {
        S.With(0xC0714F).Lathe(place, 14, (0.14f * size, 0), (0.2f * size, 0.34f * size), (0.17f * size, 0.34f * size), (0, 0.3f * size));
        S.Crown([(place + new Vector3(0, 0.72f, 0) * size, new Vector3(0.27f, 0.3f, 0.26f) * size),
            (place + new Vector3(0.1f, 1.02f, -0.04f) * size, new Vector3(0.2f, 0.25f, 0.2f) * size)], isNear ? 2 : 1, 0x5E8F4E, 0xA9CC74);
        Block(place + new Vector3(0, 0.5f * size, 0), new Vector3(0.4f, 1, 0.4f) * size);
    }
}
