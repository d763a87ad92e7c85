/*
 * Writes the files of three home variants that share one layout and differ in colours and garage.
 * Make goes through the variants, and MakeInside draws each one, writes its meshes, walking ground
 * and map, and ends with a prefab that ties them together. The drawing methods share two fields:
 * look, the current variant, and solids, to which they add a box for what should block the way.
 * The order in MakeInside matters, because AddWays and DrawMap read solids at different stages.
 * GarageIn and MapRow answer lookups by scene number from the same table of variants.
 */
using System.Runtime.InteropServices;
using System.Text.Json;
using Core.Ways;
using Engine.Drawing;

namespace City.Rooms;

/// <summary>
/// Makes the interiors of homes: small furnished rooms, each a scene with colours of its own and a garage beside it. Players enter at low z
/// and face the windows.
/// </summary>
public sealed class RoomRecipe : IRecipe
{
    /// <summary>
    /// Scene numbers map to the table by position: 2 is Room, 3 is Flat and 4 is Villa. Another
    /// number makes the array access throw, and reordering the table would give scenes a different
    /// home.
    /// </summary>
    const int FirstScene = 2;

    /// <summary>
    /// The origin is the middle of the floor, so the inner faces of the walls are at x = -4 and 4
    /// and z = -3 and 3, and the air reaches from y = 0 to 2.9. Furniture is placed with plain
    /// numbers that rely on these sizes.
    /// </summary>
    const float Width = 8, Depth = 6, Height = 2.9f, Thickness = 0.25f, Roof = 1.5f, MapScale = 0.02f;

    /// <summary>
    /// The name of a variant becomes part of its output paths, so it must be unique here. Each
    /// entry builds its garage when it is created, and drawing and lookups then use that same
    /// object.
    /// </summary>
    static readonly Inside[] all =
    [
        new("Room", Sides: 0xEBCFA4, Front: 0x9DBBB4, Back: Paints.Cream, Sofa: Paints.Marigold, Rug: 0x2F6F8F, Vehicles: 1),
        new("Flat", Sides: 0xD8DDD2, Front: 0xC98F72, Back: 0xF1E9DC, Sofa: 0x3F8F8C, Rug: 0xC9613F, Vehicles: 2),
        new("Villa", Sides: 0x8FA9B8, Front: 0x3E5568, Back: 0xE9E4DA, Sofa: 0xF3EFE4, Rug: 0xD9A441, Vehicles: 4),
    ];

    /// <summary>
    /// The air of the room without its walls. DrawMap uses it to tell floor from outside, and
    /// PlanOf to find the extent of the map.
    /// </summary>
    static readonly Bounds rooms = Bounds.Around(new Vector3(0, Height / 2, 0), new Vector3(Width, Height, Depth));

    /// <summary>Places for the owner's finds: on a board above the bed, and on the window sills.</summary>
    static readonly Vector3[] shelves =
    [
        .. Enumerable.Range(0, 4).Select(static i => new Vector3(0.17f - Width / 2, 1.37f, -2.6f + i * 0.4f)),
        .. new[] { -1.3f, 1.3f, -2.5f, 2.5f }.Select(static x => new Vector3(x, 0.86f, Depth / 2 - 0.08f)),
    ];

    /// <summary>Things that players use: seats, beds, a radio and a telephone.</summary>
    static readonly (string Kind, Vector3 Place, float Turn)[] things =
    [
        ("Sofa", new(3.2f, 0, -0.17f), -90), ("Sofa", new(3.2f, 0, 0.77f), -90), ("Chair", new(-0.88f, 0, 0.9f), -90),
        ("Chair", new(-2.92f, 0, 0.9f), 90),
        ("Bed", new(-2.07f, 0, -2.27f), 90), ("Bed", new(-2.07f, 0, -1.73f), 90),
        ("Radio", new(-3.72f, 0, 2.1f), 90), ("Telephone", new(3.7f, 0, 2.2f), -90),
    ];

    /// <summary>Place before the door to the garage.</summary>
    internal static readonly Vector3 GarageDoor = new(0.5f - Width / 2, 0, -0.5f);

    /// <summary>Place of the mirror beside the door.</summary>
    static readonly Vector3 mirror = new(-1.2f, 1.05f, 0.06f - Depth / 2);

    /// <summary>Solids that stop players and the camera.</summary>
    readonly List<(Vector3 Center, Vector3 Size)> solids = [];

    /// <summary>
    /// The variant being made. Make sets it before each call of MakeInside; the initial value keeps
    /// it from being null until then.
    /// </summary>
    Inside look = all[0];

    public void Make(IOutput output)
    {
        foreach (var inside in all)
        {
            look = inside;
            MakeInside(output, inside.Name);
        }
        // One file serves the three homes, because the furniture stands in the same places in each
        // of them. Moving a piece in a drawing method therefore means moving its entry in things
        // as well.
        output.AddText("Config/Data/HomeThings.json", JsonSerializer.Serialize(things.Select(static thing => new
            { Kind = Interaction.ThingKind.Of(thing.Kind).Id, thing.Place.X, thing.Place.Y, thing.Place.Z, thing.Turn })));
    }

    /// <summary>
    /// Expects look to be the variant whose name is passed: some paths below are built from name,
    /// while AddWays and DrawMap use look.Name.
    /// </summary>
    void MakeInside(IOutput output, string name)
    {
        // The list lives as long as the recipe, so without this the solids of the previous
        // variant, with its garage, would end up in this one.
        solids.Clear();
        var shaper = new Shaper();
        DrawShell(shaper);
        DrawWindows(shaper);
        DrawDoor(shaper);
        DrawSofa(shaper);
        DrawDiningTable(shaper);
        DrawBed(shaper);
        DrawShelf(shaper);
        DrawOrnaments(shaper);
        output.AddMesh($"Scene/{name}/Room.mesh", shaper.ToMesh());
        // The ground for neighbours' paths is written first: only players walk in the garage, which is added below.
        AddWays(output);
        var garage = new Shaper();
        // Draw does two things: it puts the garage into the given shaper and returns its solids.
        // They join the list here, in time for the map and the colliders.
        solids.AddRange(look.Garage.Draw(garage));
        output.AddMesh($"Scene/{name}/Garage.mesh", garage.ToMesh());
        DrawMap(output);
        // This query is lazy and reads solids when the prefab is serialized below, so the list
        // must not be cleared or changed before that. A dictionary is used because a C# property
        // cannot be called $type.
        var colliders = solids.Select(static solid => new Dictionary<string, object>
        {
            ["$type"] = "BoxCollider", ["Center"] = Numbers(solid.Center), ["Size"] = Numbers(solid.Size),
        });
        // The children have different shapes. Declaring them as an array of object lets the
        // serializer write each by its runtime type.
        output.AddText($"Scene/{name}/Prefab/{name}.prefab", JsonSerializer.Serialize(new
        {
            name,
            children = new object[]
            {
                new { name = "Walls", components = new[]
                    { new Dictionary<string, object> { ["$type"] = "MeshRenderer", ["Mesh"] = $"Scene/{name}/Room.mesh" } } },
                new { name = "Garage", components = new[]
                    { new Dictionary<string, object> { ["$type"] = "MeshRenderer", ["Mesh"] = $"Scene/{name}/Garage.mesh" } } },
                new { name = "Solids", layer = "Grounds", components = colliders },
                Echo("Echo", new Vector3(0, Height / 2, 0), new Vector3(Width, Height, Depth), 0.4f, "Room_Home"),
                Echo("GarageEcho", look.Garage.Center, look.Garage.Size, 0.9f, "Room_Shop"),
                new { name = "Mirror", position = Numbers(mirror), components = new[]
                    { new Dictionary<string, object> { ["$type"] = "MirrorCamera", ["Size"] = new[] { 0.7f, 1.7f } } } },
                // Players change their clothes before the mirror.
                ShopRoom.Serve("OutfitStoreTrigger", new Vector3(-1.2f, 1, -2.3f), new Vector3(1.4f, 2, 1.3f), turn: 25, ("ShopId", 0)),
                ShopRoom.Put("Player", new Vector3(-0.7f, 0, -1.7f), 0),
                ShopRoom.Film(new Vector3(-0.2f, 1.35f, 1.5f), new Vector3(-0.5f, 1, -1.7f)),
                new { name = "Finds", children = shelves.Select(static (place, i) => new { name = $"{i}", position = Numbers(place) }) },
                Light("Pendant", new Vector3(-1.9f, 1.75f, 0.9f), 6),
                Light("Reading", new Vector3(3.4f, 1.5f, -1.5f), 5),
                new { name = "GarageLights",
                    children = look.Garage.Places.Select(static (place, i) => Light($"{i}", place + Vector3.UnitY * 2.5f, 7)) },
            },
        }), "template");
    }

    /// <summary>Adds the ground on which people find their way. The middle of the room is the corner of four tiles.</summary>
    void AddWays(IOutput output)
    {
        // The area runs from -Size to Size on both axes, which puts the origin where four tiles
        // meet.
        var ground = new SolidList(-WayGround.Size, -WayGround.Size, 2 * WayGround.Size, 2 * WayGround.Size);
        foreach (var (center, size) in solids)
            ground.AddBox(Bounds.Around(center, size));
        output.Add($"Scene/{look.Name}/Navmesh.solids", IOutput.Source, ground.Write());
    }

    /// <summary>Returns the garage of a scene, by the scene's number in the table SceneInfo.</summary>
    internal static HomeGarage GarageIn(int scene) => all[scene - FirstScene].Garage;

    /// <summary>Draws the map of the home and its garage. Low z is at the top and high x at the left.</summary>
    void DrawMap(IOutput output)
    {
        // Pixels per unit of length: a plan 8.5 wide gives 272 pixels.
        const int fineness = 32;
        // The numbers are written as they lie in memory. On a little-endian machine the lowest
        // byte comes first, so wall becomes the bytes 66 84 96 FF.
        const uint wall = 0xFF968466, floor = 0xFF54422A, outside = 0xFF3F3226;
        var plan = PlanOf(look);
        var (width, height) = ((int)(plan.Size.X * fineness), (int)(plan.Size.Z * fineness));
        var pixels = new uint[width * height];
        for (var i = 0; i < pixels.Length; i++)
        {
            // The centre of the pixel, hence the 0.5. The column is subtracted from the largest x
            // and the row is added to the smallest z, so pixel 0 is the corner with the highest x
            // and lowest z. The height of 0.3 is above the floor's solid, which ends at 0, yet low
            // enough to cut the sofa, the bed and even the low table, which is 0.4 high.
            var place = new Vector3(plan.Max.X - (i % width + 0.5f) / fineness, 0.3f, plan.Min.Z + (i / width + 0.5f) / fineness);
            // A point is inside a box if its distance from the centre is below half the size on
            // each axis. Points exactly on a face do not count.
            var isTaken = solids.Exists(solid => Vector3.Abs(place - solid.Center) is var way && way.X < solid.Size.X / 2
                && way.Y < solid.Size.Y / 2 && way.Z < solid.Size.Z / 2);
            // Solids win over the floor, so furniture gets the colour of walls. What is neither
            // solid nor within the room or garage counts as outside.
            pixels[i] = isTaken ? wall : rooms.Contains(place) || look.Garage.Inside.Contains(place) ? floor : outside;
        }
        output.AddTexture($"UI/Map/{look.Name}.png", width, height, MemoryMarshal.AsBytes<uint>(pixels).ToArray());
        output.AddText($"UI/Map/{look.Name}.asset", """{ "$type": "Veyra.Play.Map.StreetNet", "Places": [], "Stretches": [] }""", "data");
    }

    /// <summary>Returns the area that the map shows: the room and the garage, with the walls around them.</summary>
    static Bounds PlanOf(Inside look)
    {
        // The thickness is added on x and z alone, so the height of the bounds stays that of the
        // rooms.
        var (inside, walls) = (rooms.With(look.Garage.Inside), new Vector3(Thickness, 0, Thickness));
        return new Bounds(inside.Min - walls, inside.Max + walls);
    }

    /// <summary>Returns the row of the table MapUI. One unit of the map is two centimetres.</summary>
    internal static string MapRow(int scene)
    {
        var look = all[scene - FirstScene];
        var plan = PlanOf(look);
        // In map units, not pixels: a plan 8.5 wide gives 8.5 / 0.02 = 425 here, while its texture
        // has 272 pixels. Both come from PlanOf and so cover the same area.
        var (width, height) = ((int)(plan.Size.X / MapScale), (int)(plan.Size.Z / MapScale));
        // Commas separate the columns, so numbers must not follow the culture of the machine,
        // where a decimal comma would split one. The last column is the corner of the map's first
        // pixel, and the line break lets rows be joined directly.
        return FormattableString.Invariant(
            $"{scene},UI/Map/{look.Name}.png,{width},{height},{MapScale},{plan.Max.X:0.###} 0 {plan.Min.Z:0.###}\n");
    }

    /// <summary>
    /// Puts two components on one object: the space with its echo time, and the sound that belongs
    /// to it. The middle is the position, so the size extends half to each side.
    /// </summary>
    static object Echo(string name, Vector3 middle, Vector3 size, float seconds, string sound) => new
    {
        name, position = Numbers(middle), components = new[]
        {
            new Dictionary<string, object> { ["$type"] = "SoundRoom", ["Size"] = Numbers(size), ["EchoSeconds"] = seconds },
            new Dictionary<string, object> { ["$type"] = "EmitterSound", ["AudioEvents"] = new[] { sound } },
        },
    };

    static object Light(string name, Vector3 place, float range) => new
    {
        name, position = Numbers(place),
        components = new[] { new Dictionary<string, object> { ["$type"] = "Lamp", ["Range"] = range, ["Strength"] = 0.8f } },
    };

    /// <summary>
    /// Vector3 keeps X, Y and Z in fields, which System.Text.Json skips by default. A vector passed
    /// directly would lose its numbers, so it is turned into an array.
    /// </summary>
    static float[] Numbers(Vector3 vector) => [vector.X, vector.Y, vector.Z];

    /// <summary>Draws floor, walls and ceiling. The wall with the windows consists of pieces.</summary>
    void DrawShell(Shaper s)
    {
        // 8 / 0.4 gives 20 boards. Each is drawn 0.012 narrower than its share, which leaves a
        // dark joint where the slab below shows through.
        const float board = 0.4f;
        for (var i = 0; i < Width / board; i++)
            s.With((i % 3) switch { 0 => 0xB98455, 1 => 0xAD7A4E, _ => 0xC08D5E })
                .Box(new Vector3(-Width / 2 + (i + 0.5f) * board, -0.05f, 0), new Vector3(board - 0.012f, 0.1f, Depth));
        // Its top is at -0.02, just below the surface of the boards at 0, so it is visible in the
        // joints without covering the wood.
        s.With(0x6E4A30).Box(new Vector3(0, -0.1f, 0), new Vector3(Width + 2 * Thickness, 0.16f, Depth + 2 * Thickness));
        // One thick block, from -1 to 0, stands for the floor. It reaches half a unit beyond the
        // room on each side and so passes under the walls.
        solids.Add((new Vector3(0, -0.5f, 0), new Vector3(Width + 1, 1, Depth + 1)));
        Wall(s, Paints.Trim, new Vector3(0, Height + Thickness / 2, 0),
            new Vector3(Width + 2 * Thickness, Thickness, Depth + 2 * Thickness));
        // The roof is thick, because sunlight would leak through a thin one where it meets the walls.
        s.Box(new Vector3(0, Height + Thickness + Roof / 2, 0), new Vector3(Width + 2 * Thickness, Roof, Depth + 2 * Thickness));
        // The centre at 4 + 0.125 puts the inner face exactly at 4. The wall is taller than the
        // room and spans -0.125 to 3.025, so it overlaps floor and ceiling and leaves no crack for
        // light.
        Wall(s, look.Sides, new Vector3(-(Width + Thickness) / 2, Height / 2, 0),
            new Vector3(Thickness, Height + Thickness, Depth + Thickness));
        Wall(s, look.Sides, new Vector3((Width + Thickness) / 2, Height / 2, 0),
            new Vector3(Thickness, Height + Thickness, Depth + Thickness));
        // This wall and the left one have no opening. DrawDoor puts the doors on their surface.
        Wall(s, look.Back, new Vector3(0, Height / 2, -(Depth + Thickness) / 2), new Vector3(Width + 2 * Thickness, Height, Thickness));
        s.With(Paints.Trim);
        foreach (var side in new[] { -1, 1 })
        {
            s.Box(new Vector3(side * (Width / 2 - 0.02f), 0.07f, 0), new Vector3(0.04f, 0.14f, Depth), 0.01f);
            s.Box(new Vector3(0, 0.07f, side * (Depth / 2 - 0.02f)), new Vector3(Width, 0.14f, 0.04f), 0.01f);
        }
    }

    /// <summary>
    /// Draws a box and records the same box as a solid, so that the two cannot drift apart. The
    /// colour stays set afterwards; the roof in DrawShell relies on that.
    /// </summary>
    void Wall(Shaper s, int color, Vector3 center, Vector3 size)
    {
        s.With(color).Box(center, size);
        solids.Add((center, size));
    }

    void DrawWindows(Shaper s)
    {
        // The two windows mirror each other around x = 0. Each is 1.9 wide, so the right one spans
        // 1.9 - 0.95 = 0.95 to 2.85. The z is the centre of the wall, at 3.125.
        const float sill = 0.85f, top = 2.45f, half = 0.95f, middle = 1.9f, z = Depth / 2 + Thickness / 2;
        var color = look.Front;
        // One plane in front of the wall's pieces, so that it is lit evenly.
        Pane(-Width / 2, 0, Width / 2, sill);
        Pane(-Width / 2, top, Width / 2, Height);
        Pane(half - middle, sill, middle - half, top);
        Pane(-Width / 2, sill, -middle - half, top);
        Pane(middle + half, sill, Width / 2, top);
        // Three pieces span both windows: below, above and between them. They lie behind the panes
        // and carry the solids, which the panes lack. Pieces and panes use the same constants, so
        // the openings coincide.
        Wall(s, color, new Vector3(0, sill / 2, z), new Vector3(Width + 2 * Thickness, sill, Thickness));
        Wall(s, color, new Vector3(0, (top + Height) / 2, z), new Vector3(Width + 2 * Thickness, Height - top, Thickness));
        Wall(s, color, new Vector3(0, (sill + top) / 2, z), new Vector3(2 * (middle - half), top - sill, Thickness));
        foreach (var side in new[] { -1, 1 })
        {
            // The outer piece fills the gap from the window's edge at 2.85 to the outer corner at
            // 4.25: its centre is 7.1 / 2 = 3.55 and its width 1.4.
            var edge = (middle + half + Width / 2 + Thickness) / 2;
            Wall(s, color, new Vector3(side * edge, (sill + top) / 2, z),
                new Vector3(Width / 2 + Thickness - middle - half, top - sill, Thickness));
            var center = new Vector3(side * middle, (sill + top) / 2, z);
            // Nothing is drawn for the glass, but this thin solid closes the opening.
            solids.Add((center, new Vector3(2 * half, top - sill, 0.06f)));
            s.With(Paints.Trim);
            s.Box(center, new Vector3(0.05f, top - sill, 0.07f), 0.01f)
                .Box(center + Vector3.UnitY * 0.25f, new Vector3(2 * half, 0.045f, 0.07f), 0.01f);
            foreach (var end in new[] { -1, 1 })
            {
                s.Box(center + new Vector3(end * (half - 0.03f), 0, 0), new Vector3(0.06f, top - sill, 0.1f), 0.01f);
                s.Box(center + new Vector3(0, end * ((top - sill) / 2 - 0.03f), 0), new Vector3(2 * half, 0.06f, 0.1f), 0.01f);
            }
            // The top of the sill is at 0.83 + 0.025 = 0.855, just under the 0.86 at which shelves
            // places finds on it.
            s.Box(new Vector3(center.X, sill - 0.02f, Depth / 2 - 0.07f), new Vector3(2 * half + 0.2f, 0.05f, 0.2f), 0.015f);
            // Folded curtains beside the window.
            for (var fold = 0; fold < 4; fold++)
                s.With(fold % 2 == 0 ? Paints.Coral : 0xDD4C36)
                    .Box(new Vector3(side * (middle + half + 0.05f + fold * 0.09f), 1.32f, Depth / 2 - 0.1f - fold % 2 * 0.03f),
                        new Vector3(0.1f, 2.4f, 0.08f), 0.03f);
        }
        // The rod runs just above the curtains, which end at 1.32 + 1.2 = 2.52.
        s.With(Paints.Metal).Tube(6, 0.018f, 0.018f, new Vector3(-3.6f, 2.56f, Depth / 2 - 0.1f),
            new Vector3(3.6f, 2.56f, Depth / 2 - 0.1f));

        void Pane(float left, float low, float right, float high)
        {
            // The panes stand 0.004 inside the wall's face, because surfaces in the same plane
            // would flicker.
            const float inside = Depth / 2 - 0.004f;
            s.With(color).Quad(new Vector3(left, low, inside), new Vector3(left, high, inside), new Vector3(right, high, inside),
                new Vector3(right, low, inside));
        }
    }

    /// <summary>Draws the door to the street, and the door to the garage at the left.</summary>
    static void DrawDoor(Shaper s)
    {
        // The doors look the same in each home and add no solids, as the walls behind them already
        // block the way. This is why the method can be static.
        const float z = -Depth / 2, x = -Width / 2;
        // The frame's face is at 0.045 from the wall and that of the leaf at 0.07, so the wider
        // frame shows as a border of 0.08 on each side. Using GarageDoor.Z keeps the door in line
        // with the place before it.
        s.With(Paints.Trim).Box(new Vector3(x + 0.02f, 1.06f, GarageDoor.Z), new Vector3(0.05f, 2.12f, 1.02f), 0.01f);
        s.With(0x8A5F3C).Box(new Vector3(x + 0.045f, 1.02f, GarageDoor.Z), new Vector3(0.05f, 2.02f, 0.86f), 0.01f);
        s.With(Paints.Marigold).Lathe(new Vector3(x + 0.12f, 1, GarageDoor.Z + 0.33f), 8, (0, -0.03f), (0.035f, 0), (0, 0.03f));
        s.With(Paints.Trim).Box(new Vector3(0, 1.06f, z + 0.02f), new Vector3(1.16f, 2.12f, 0.05f), 0.01f);
        s.With(Paints.Teal).Box(new Vector3(0, 1.02f, z + 0.045f), new Vector3(0.98f, 2.02f, 0.05f), 0.01f);
        foreach (var height in new[] { 0.58f, 1.5f })
            s.With(0x4A9C98).Box(new Vector3(0, height, z + 0.07f), new Vector3(0.7f, 0.72f, 0.03f), 0.012f);
        s.With(Paints.Marigold).Lathe(new Vector3(0.4f, 1.0f, z + 0.12f), 8, (0, -0.03f), (0.035f, 0), (0, 0.03f));
    }

    /// <summary>Draws a sofa along the right wall, with a rug and a low table before it.</summary>
    void DrawSofa(Shaper s)
    {
        // Three layers make the rug's pattern. Each is smaller than the one below and its top is
        // 0.004 higher, at 0.016, 0.02 and 0.024, so no two surfaces coincide. The rug has no
        // solid and can be walked on.
        s.With(look.Rug).Box(new Vector3(1.9f, 0.008f, 0.1f), new Vector3(2.6f, 0.016f, 3.2f));
        s.With(Paints.Trim).Box(new Vector3(1.9f, 0.012f, 0.1f), new Vector3(2.3f, 0.016f, 2.9f));
        s.With(0x3F8F8C).Box(new Vector3(1.9f, 0.016f, 0.1f), new Vector3(2.1f, 0.016f, 2.7f));

        // The back is at higher x, towards the wall, so the sofa faces the room.
        var sofa = new Vector3(3.45f, 0, 0.3f);
        s.With(look.Sofa).Box(sofa + new Vector3(0, 0.23f, 0), new Vector3(0.95f, 0.26f, 2.3f), 0.06f);
        s.Box(sofa + new Vector3(0.36f, 0.6f, 0), new Vector3(0.24f, 0.56f, 2.3f), 0.08f);
        foreach (var end in new[] { -1, 1 })
        {
            s.With(look.Sofa).Box(sofa + new Vector3(0, 0.42f, end * 1.05f), new Vector3(0.95f, 0.42f, 0.22f), 0.08f);
            // The cushions are centred at z = 0.3 - 0.47 = -0.17 and 0.3 + 0.47 = 0.77, which are
            // the z of the two Sofa entries in things.
            s.With(look.Sofa).Box(sofa + new Vector3(-0.08f, 0.385f, end * 0.47f), new Vector3(0.7f, 0.16f, 0.92f), 0.06f);
            s.With(end < 0 ? Paints.Coral : Paints.Teal)
                .Box(sofa + new Vector3(0.16f, 0.64f, end * 0.8f), new Vector3(0.16f, 0.36f, 0.36f), 0.06f);
            s.With(Paints.Wood).Box(sofa + new Vector3(-0.36f, 0.06f, end * 1), new Vector3(0.07f, 0.12f, 0.07f));
        }
        solids.Add((sofa + new Vector3(0, 0.35f, 0), new Vector3(0.95f, 0.7f, 2.35f)));

        var table = new Vector3(1.6f, 0, 0.3f);
        s.With(Paints.Wood).Lathe(table, 20, (0, 0.36f), (0.5f, 0.36f), (0.52f, 0.38f), (0.5f, 0.41f), (0, 0.41f));
        for (var i = 0; i < 3; i++)
        {
            // Three legs stand 120 degrees apart. They slant outwards, from 0.3 off the centre at
            // the top to 0.4 at the floor.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 3);
            s.Tube(6, 0.03f, 0.02f, table + new Vector3(sin * 0.3f, 0.37f, cos * 0.3f), table + new Vector3(sin * 0.4f, 0, cos * 0.4f));
        }
        s.With(Paints.Coral).Box(table + new Vector3(0.1f, 0.43f, 0.12f), new Vector3(0.22f, 0.035f, 0.3f), 0.008f);
        // The profile rises on the outside and comes back down inside to 0.03 at the axis, which
        // makes the cup hollow. The bowl on the dining table is made the same way.
        s.With(Paints.Trim).Lathe(table + new Vector3(-0.16f, 0.41f, -0.12f), 10, (0.03f, 0), (0.045f, 0.09f), (0.037f, 0.085f),
            (0, 0.03f));
        solids.Add((table + new Vector3(0, 0.2f, 0), new Vector3(0.85f, 0.4f, 0.85f)));
    }

    /// <summary>Draws the dining table by the left window, below the hanging lamp.</summary>
    void DrawDiningTable(Shaper s)
    {
        var table = new Vector3(-1.9f, 0, 0.9f);
        s.With(0xC08D5E).Box(table + new Vector3(0, 0.73f, 0), new Vector3(1.4f, 0.05f, 0.85f), 0.02f);
        foreach (var corner in new Vector3[] { new(-1, 0, -1), new(1, 0, -1), new(-1, 0, 1), new(1, 0, 1) })
            s.Box(table + new Vector3(corner.X * 0.6f, 0.355f, corner.Z * 0.34f), new Vector3(0.06f, 0.71f, 0.06f), 0.01f);
        solids.Add((table + new Vector3(0, 0.38f, 0), new Vector3(1.4f, 0.76f, 0.85f)));
        s.With(Paints.Trim).Lathe(table + new Vector3(0, 0.755f, 0), 14, (0.08f, 0), (0.17f, 0.07f), (0.15f, 0.07f), (0, 0.03f));
        foreach (var (x, z, color) in new[] { (0.04f, 0.05f, Paints.Coral), (-0.06f, 0.01f, Paints.Marigold), (0.03f, -0.06f, 0x9DBE6C) })
            s.With(color).Lathe(table + new Vector3(x, 0.79f, z), 8, (0, 0), (0.04f, 0.025f), (0.035f, 0.065f), (0, 0.08f));
        foreach (var side in new[] { -1, 1 })
        {
            // The chairs stand at x = -1.9 + 1.02 = -0.88 and -1.9 - 1.02 = -2.92, the places of
            // the Chair entries in things. Multiplying by side mirrors them, so both backs point
            // away from the table.
            var chair = table + new Vector3(side * 1.02f, 0, 0);
            s.With(Paints.Teal).Box(chair + new Vector3(0, 0.45f, 0), new Vector3(0.42f, 0.05f, 0.42f), 0.015f);
            s.Box(chair + new Vector3(side * 0.2f, 0.78f, 0), new Vector3(0.04f, 0.3f, 0.42f), 0.015f);
            s.With(Paints.Wood);
            foreach (var z in new[] { -0.18f, 0.18f })
            {
                // The rear legs are 0.92 high, because they also carry the back. The front ones
                // end under the seat, at 0.43.
                s.Box(chair + new Vector3(side * 0.2f, 0.46f, z), new Vector3(0.04f, 0.92f, 0.04f));
                s.Box(chair + new Vector3(-side * 0.18f, 0.215f, z), new Vector3(0.04f, 0.43f, 0.04f));
            }
            solids.Add((chair + new Vector3(0, 0.3f, 0), new Vector3(0.45f, 0.6f, 0.45f)));
        }
        // The shade reaches from 1.62 to 1.88 and surrounds the Pendant light, which MakeInside
        // sets at 1.75 above the same point. Move the two together.
        var lamp = table + new Vector3(0, 1.62f, 0);
        s.With(Paints.Metal).Tube(5, 0.01f, 0.01f, lamp + Vector3.UnitY * 0.25f, lamp with { Y = Height });
        s.With(Paints.Coral).Lathe(lamp, 16, (0.27f, 0), (0.24f, 0.1f), (0.09f, 0.24f), (0, 0.26f));
        s.With(Paints.LampLight, SurfaceKind.Lamp).Lathe(lamp, 12, (0, -0.03f), (0.16f, 0), (0.25f, 0.02f));
    }

    /// <summary>Draws the bed in the corner to the left of the door.</summary>
    void DrawBed(Shaper s)
    {
        // The head of the bed is at low x, against the wall. Its foot is at -3 + 0.95 = -2.05,
        // next to the two Bed entries in things at -2.07.
        var bed = new Vector3(-3.0f, 0, -2.0f);
        s.With(Paints.Wood).Box(bed + new Vector3(0, 0.16f, 0), new Vector3(1.9f, 0.18f, 1.5f), 0.03f);
        s.Box(bed + new Vector3(-0.94f, 0.5f, 0), new Vector3(0.08f, 1, 1.5f), 0.03f);
        s.With(Paints.Trim).Box(bed + new Vector3(0.02f, 0.32f, 0), new Vector3(1.84f, 0.2f, 1.42f), 0.07f);
        s.With(0xA3BECB).Box(bed + new Vector3(0.26f, 0.38f, 0), new Vector3(1.4f, 0.14f, 1.5f), 0.06f);
        s.With(0x8FB0C0).Box(bed + new Vector3(-0.36f, 0.42f, 0), new Vector3(0.24f, 0.12f, 1.5f), 0.05f);
        foreach (var side in new[] { -1, 1 })
            s.With(Paints.Cream).Box(bed + new Vector3(-0.7f, 0.47f, side * 0.34f), new Vector3(0.36f, 0.16f, 0.58f), 0.07f);
        solids.Add((bed + new Vector3(0, 0.24f, 0), new Vector3(1.95f, 0.48f, 1.5f)));
    }

    /// <summary>Draws a shelf to the right of the door, with books of many sizes.</summary>
    void DrawShelf(Shaper s)
    {
        const float width = 1.6f, height = 2, depth = 0.32f;
        var shelf = new Vector3(2.2f, 0, -Depth / 2 + depth / 2 + 0.03f);
        s.With(0xC08D5E);
        foreach (var side in new[] { -1, 1 })
            s.Box(shelf + new Vector3(side * width / 2, height / 2, 0), new Vector3(0.04f, height, depth), 0.008f);
        s.With(Paints.Wood).Box(shelf + new Vector3(0, height / 2, -depth / 2 + 0.01f), new Vector3(width, height, 0.02f));
        // The generator is requested with the same numbers for each variant, and look plays no
        // part in the books.
        var random = Seeds.For(7, 3);
        // There are five boards but books on just the lower four, hence the test row < 4 below.
        // With boards 0.39 apart, a book of up to 0.3 fits under the next one.
        for (var row = 0; row < 5; row++)
        {
            var floor = 0.06f + row * 0.39f;
            s.With(0xC08D5E).Box(shelf + new Vector3(0, floor, 0), new Vector3(width, 0.035f, depth), 0.008f);
            // Books start at -0.74 and are added while x is below 0.5 in even rows and 0.15 in odd
            // ones. The shorter row 1 leaves room for the vase at 0.55. The header has no step, as
            // x grows by the thickness of each book at the end of the body.
            for (var x = -width / 2 + 0.06f; row < 4 && x < width / 2 - 0.3f - row % 2 * 0.35f;)
            {
                var thick = random.Between(0.03f, 0.06f);
                var tall = random.Between(0.2f, 0.3f);
                s.With(random.Pick(Paints.Coral, Paints.Teal, Paints.Marigold, 0x3A4C63, Paints.Cream, 0xB9674E, 0x8FB0C0))
                    .Box(shelf + new Vector3(x + thick / 2, floor + 0.02f + tall / 2, 0.01f), new Vector3(thick - 0.004f, tall, 0.22f),
                        0.004f);
                x += thick;
            }
        }
        s.With(Paints.Coral).Lathe(shelf + new Vector3(0.55f, 0.47f, 0), 12, (0.05f, 0), (0.09f, 0.1f), (0.04f, 0.2f), (0.05f, 0.24f),
            (0, 0.22f));
        solids.Add((shelf + new Vector3(0, height / 2, 0), new Vector3(width + 0.04f, height, depth)));
    }

    /// <summary>Draws a plant, a reading lamp, a mirror and pictures.</summary>
    void DrawOrnaments(Shaper s)
    {
        var plant = new Vector3(0, 0, 2.55f);
        s.With(0xB9674E).Lathe(plant, 14, (0.15f, 0), (0.22f, 0.36f), (0.19f, 0.36f), (0, 0.32f));
        s.With(Paints.Wood).Tube(5, 0.025f, 0.015f, plant + Vector3.UnitY * 0.3f, plant + new Vector3(0.03f, 0.9f, -0.02f));
        s.Crown([(plant + new Vector3(0, 1.05f, 0), new Vector3(0.34f, 0.36f, 0.32f)),
            (plant + new Vector3(0.12f, 1.35f, -0.05f), new Vector3(0.25f, 0.3f, 0.25f))], 2, 0x5E8F4E, 0x9DBE6C);
        // The solid ends at a height of 1, so the leaves above it do not block anyone.
        solids.Add((plant + new Vector3(0, 0.5f, 0), new Vector3(0.45f, 1, 0.45f)));

        // The Reading light in MakeInside is placed by separate numbers near this shade, at a
        // height of 1.5, and must follow if the lamp moves.
        var lamp = new Vector3(3.6f, 0, -1.5f);
        s.With(Paints.Metal).Lathe(lamp, 12, (0.16f, 0), (0.15f, 0.03f), (0.015f, 0.04f), (0.015f, 1.4f));
        s.With(Paints.LampLight, SurfaceKind.Lamp).Lathe(lamp, 14, (0, 1.38f), (0.2f, 1.38f), (0.13f, 1.68f), (0, 1.68f));
        solids.Add((lamp + new Vector3(0, 0.8f, 0), new Vector3(0.25f, 1.6f, 0.25f)));

        // The top of the board is at 1.35 + 0.02 = 1.37, the height of the first four places in
        // shelves.
        s.With(0xC08D5E).Box(new Vector3(0.16f - Width / 2, 1.35f, -2), new Vector3(0.3f, 0.04f, 1.7f), 0.01f);

        // This is just the frame. Its face is 0.005 behind the mirror's plane, and at 0.8 by 1.8
        // it leaves a border of 0.05 around the MirrorCamera of 0.7 by 1.7.
        s.With(Paints.Wood).Box(mirror - new Vector3(0, 0, 0.03f), new Vector3(0.8f, 1.8f, 0.05f), 0.02f);

        Picture(s, new Vector3(Width / 2 - 0.03f, 1.65f, 0.3f), [0xA3BECB, Paints.Marigold, Paints.Coral]);
        Picture(s, new Vector3(-Width / 2 + 0.03f, 1.65f, 0.9f), [Paints.Cream, Paints.Teal, 0x3A4C63]);
    }

    /// <summary>Draws a landscape picture on a side wall.</summary>
    static void Picture(Shaper s, Vector3 center, int[] colors)
    {
        // Points from the wall into the room: at x = 3.97 it is -0.012, and at -3.97 it is 0.012.
        // The painted layers thereby stand out 0.007 from the frame. The centre must not have x =
        // 0, where the sign and the offset would be zero.
        var inward = -MathF.Sign(center.X) * 0.012f;
        s.With(Paints.Wood).Box(center, new Vector3(0.04f, 0.8f, 1.1f), 0.01f);
        // Three bands are stacked from top to bottom and overlap by 0.01, so the frame does not
        // show between them. The caller must pass at least three colours.
        s.With(colors[0]).Box(center + new Vector3(inward, 0.12f, 0), new Vector3(0.03f, 0.46f, 1));
        s.With(colors[1]).Box(center + new Vector3(inward, -0.18f, 0), new Vector3(0.03f, 0.16f, 1));
        s.With(colors[2]).Box(center + new Vector3(inward, -0.3f, 0), new Vector3(0.03f, 0.1f, 1));
        s.With(Paints.Trim).Box(center + new Vector3(inward * 1.4f, 0.16f, 0.22f), new Vector3(0.03f, 0.14f, 0.14f), 0.05f);
    }

    /// <summary>The variant of a home: colours of its walls, sofa and rug, and the number of vehicles in its garage.</summary>
    sealed record Inside(string Name, int Sides, int Front, int Back, int Sofa, int Rug, int Vehicles)
    {
        /// <summary>
        /// Built once, with the record, from the number of vehicles and the colour of the side
        /// walls. A with expression would copy this finished garage, so a variant with other values
        /// needs a new record.
        /// </summary>
        internal HomeGarage Garage { get; } = new(Vehicles, Sides);
    }
}
